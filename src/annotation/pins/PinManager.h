// Owns the user's pins. Each is a child of the structure that it stands on. They come back with the scene, and those of
// the file "save.data" come at every start; nothing writes that file.
#pragma once

#include <vector>

#include "annotation/pins/CustomPin.h"
#include "common/saved/Bookmark.h"
#include "engine/io/Files.h"
#include "engine/scene/Node.h"

namespace engine {
struct MeshHit;
}

namespace atlas {

class PinManager : public engine::Component {
public:
    static PinManager* Instance();  // null without a model scene

    static engine::Path GetFilePath();
    static std::optional<std::vector<CustomPin>> LoadAllPins();
    void LoadDataFromFile();  // the pins get new ids and texts

    std::vector<Bookmark::PinState> Snapshot() const;
    void SetupFromBookmark(const Bookmark& bookmark);         // older files tell nothing of pins, and leave them
    void Add(const std::vector<Bookmark::PinState>& states);  // but where a pin stands already

    // The pose is in the world.
    engine::Node* PlacePin(engine::Node& parent, engine::Vector3 position, engine::Quaternion rotation);
    engine::Node* PlacePin(const std::string& parentName, engine::Vector3 position, engine::Quaternion rotation);
    // Upright on the place that was hit, or on what is seen there through something faded: this pin, or a new one for
    // null.
    engine::Node* PlaceAt(const engine::MeshHit& hit, engine::Node* pin);

    std::vector<CustomPinPtr> GetAllPins() const;
    CustomPinPtr GetCustomPinForSceneNode(const engine::Node* node) const;  // for any part of a pin
    void DeletePin(const CustomPinPtr& customPin);
    // Drawn pixels, with so much around it.
    engine::Rect PlaceOnScreen(const CustomPin& pin, float air) const;
    void DeleteAllPins();
    void Reset() { DeleteAllPins(); }

    BOOST_DESCRIBE_CLASS(PinManager, (engine::Component), (), (), (customPinTemplate))

private:
    struct CustomPinObjectMapper {
        CustomPinPtr customPin;
        engine::Ref<engine::Node> node;
    };

    CustomPinObjectMapper CreatePin();
    bool IsOneAt(engine::Vector3 place) const;

    engine::Ref<engine::Node> customPinTemplate;
    std::vector<CustomPinObjectMapper> _pins;
    int _pinNumber = 0;
};

}  // namespace atlas
