// What panels show for a while over the scene that the user has made, which waits beneath it and is neither stored nor
// undone through. The end of its owner ends it. Several may lie over each other, and end in any order. Home, an ePoster
// or a new start end them all.
#pragma once

#include "body/model/ModelObject.h"

namespace atlas {

// Shows single structures otherwise than they are. What the user does to such a structure meanwhile is seen, and stays.
class PassingView {
public:
    PassingView() = default;
    ~PassingView() { End(); }
    PassingView(const PassingView&) = delete;
    PassingView& operator=(const PassingView&) = delete;
    // Ends what this one has shown, after the other one has taken its place.
    void GiveWayTo(PassingView&& next);

    // Default, Fade, Hide or Selected.
    void Show(ModelObject& object, SelectionType type);
    // As it is, without the mark of the selection.
    void ShowUnmarked(ModelObject& object);
    // Also of a hidden structure; without the colour that it has had, and without the mark of the selection, unless
    // there are no parts.
    void ShowParts(ModelObject& object, SpecialSelection display, MemberPartPtr part = nullptr);
    // What it shows of the object; null when that is nothing, or when the user has done something else to it since.
    const ObjectLook* Of(const ModelObject& object) const;
    void End();

private:
    void Cover(ModelObject& object, ObjectLook look, bool isOfParts);

    int _id = 0;  // none before the first structure
};

// Stands in place of the whole scene: whatever is done to the display of structures until its end is done in it, and
// ends with it.
class PassingScene {
public:
    // Colours are given to the structures for good, unless the scene has colours of its own.
    enum class Colors { Lasting, Own };

    explicit PassingScene(Colors colors);
    ~PassingScene() { End(); }
    PassingScene(const PassingScene&) = delete;
    PassingScene& operator=(const PassingScene&) = delete;

    bool IsOpen() const { return IsOpen(_id); }
    void End() { End(_id); }

    static bool IsOpen(int id);
    static int Current();  // the id of the newest one, or 0
    static bool HasOwnColors(int id);
    // With all passing views.
    static void EndAll();

    struct Ended {
        int id;
        int within;  // the one that goes on beneath it, or 0
        Colors colors;
    };
    static engine::Event<const Ended&>& OnEnded();

private:
    static void End(int id);

    int _id;
};

}  // namespace atlas
