// Knows which structures are hidden and which are not, without a walk over the whole body: the camera turns about what
// is left to see. Filters by region or sex do not count until a structure is shown or hidden the next time.
#pragma once

#include <unordered_map>

#include "engine/scene/Object.h"
#include "state/ModelObjects.h"

namespace atlas {

class ModelsVisibilityTracker : public engine::Object {
public:
    static ModelsVisibilityTracker& GetInstance();
    ModelsVisibilityTracker();

    // In the order in which they were hidden or shown last.
    const ModelObjectList& Hidden() const { return _hidden.Objects(); }
    const ModelObjectList& NotHidden() const { return _notHidden.Objects(); }
    // Those that are not hidden at this moment, by a filter either. Walks over the whole body.
    static ModelObjectList Shown();

    std::uint64_t Version() const { return _version; }  // passes with every change of what is shown

private:
    // Whoever leaves is found at once and leaves a gap; the gaps are closed when somebody looks.
    class List {
    public:
        void Add(ModelObjectPtr object);
        ModelObjectPtr Take(const ModelObject& object);  // null: it is not here
        std::size_t Count() const { return _places.size(); }
        const ModelObjectList& Objects() const;

    private:
        mutable ModelObjectList _objects;
        mutable std::unordered_map<const ModelObject*, std::size_t> _places;
    };

    void Initialize();
    void Check(ModelObject& target);

    List _hidden;
    List _notHidden;
    std::uint64_t _version = 0;
};

}  // namespace atlas
