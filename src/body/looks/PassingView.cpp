/*
 * Lays looks over structures for a while and takes them off again by number. Views and scenes draw
 * their numbers from one counter, so that a cover can be traced to the one that laid it. Open
 * scenes stand in a list shared by the whole process, the newest last. Ending a view or a scene
 * goes through the objects of the body model and uncovers what carries its number.
 */
#include "body/looks/PassingView.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "engine/base/Single.h"

namespace atlas {

namespace {

struct OpenScene {
    int id;
    PassingScene::Colors colors;
};

struct Holder {
    std::vector<OpenScene> scenes;  // the newest is the last
    int lastId = 0;
    engine::Event<const PassingScene::Ended&> onSceneEnded;
};
Holder& Held() { return engine::Single<Holder>::Instance(); }

// Starts at 1, which leaves 0 free to mean no view and no scene.
int NewId() { return ++Held().lastId; }

auto Find(int id) { return std::ranges::find(Held().scenes, id, &OpenScene::id); }

template <class Change>
void ForAll(Change change) {
    if (!BodyModelManager::InstanceExists()) return;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) change(*object);
}

}  // namespace

// --- views ---

void PassingView::Cover(ModelObject& object, ObjectLook look, bool isOfParts) {
    // The number is drawn at the first cover, so End has nothing to do for a view that showed
    // nothing.
    if (_id == 0) _id = NewId();
    object.Cover(ModelObjectMaterialSetter::Instance(), {_id, std::move(look), isOfParts});
}

void PassingView::Show(ModelObject& object, SelectionType type) { Cover(object, {.type = type}, false); }

void PassingView::ShowUnmarked(ModelObject& object) {
    if (_id == 0) _id = NewId();
    // The type is read from what is seen at this moment; the cover does not follow later changes.
    object.Cover(ModelObjectMaterialSetter::Instance(),
                 {.view = _id, .look = {.type = WithoutMark(object.SeenLook().type)}, .hidesMark = true});
}

void PassingView::ShowParts(ModelObject& object, SpecialSelection display, MemberPartPtr part) {
    Cover(object, {.display = display, .part = std::move(part), .showsColor = false}, true);
}

const ObjectLook* PassingView::Of(const ModelObject& object) const {
    const auto& views = object._viewLooks;
    const auto cover = std::ranges::find(views, _id, &ModelObject::ViewLook::view);
    // Points into the object's own list, so do not keep it beyond the next change of its covers.
    return cover == views.end() ? nullptr : &cover->look;
}

void PassingView::End() {
    // Set to zero first: a second End does nothing, and a later cover gets a new number.
    const int id = std::exchange(_id, 0);
    if (id == 0) return;
    ForAll([id](ModelObject& object) { object.Uncover(ModelObjectMaterialSetter::Instance(), id); });
}

void PassingView::GiveWayTo(PassingView&& next) {
    // The new covers already lie there when the old ones go, so a structure in both views does not
    // show its bare look in between.
    std::swap(_id, next._id);
    next.End();
}

// --- scenes ---

PassingScene::PassingScene(Colors colors) : _id(NewId()) { Held().scenes.push_back({_id, colors}); }

void PassingScene::End(int id) {
    const auto own = Find(id);
    if (own == Held().scenes.end()) return;
    // Must be read before the erase, which invalidates the iterator. With scenes 3, 5 and 8 open,
    // ending 5 names 3 as the one before, and ending 3 names 0.
    const Ended ended{id, own == Held().scenes.begin() ? 0 : std::prev(own)->id, own->colors};
    // Gone from the list before anything is uncovered or announced, so listeners already find it
    // closed.
    Held().scenes.erase(own);
    ForAll([id](ModelObject& object) { object.Uncover(ModelObjectMaterialSetter::Instance(), id); });
    OnEnded().Raise(ended);
}

bool PassingScene::IsOpen(int id) { return Find(id) != Held().scenes.end(); }

engine::Event<const PassingScene::Ended&>& PassingScene::OnEnded() { return Held().onSceneEnded; }

int PassingScene::Current() { return Held().scenes.empty() ? 0 : Held().scenes.back().id; }

bool PassingScene::HasOwnColors(int id) {
    const auto scene = Find(id);
    return scene != Held().scenes.end() && scene->colors == Colors::Own;
}

void PassingScene::EndAll() {
    while (Current() != 0) End(Current());
    // Covers laid by views belong to no scene, so the loop does not reach them.
    ForAll([](ModelObject& object) { object.Uncover(ModelObjectMaterialSetter::Instance()); });
}

}  // namespace atlas
