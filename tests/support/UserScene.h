// What the user has made of the body, as an ePoster of it would hold it, together with the selection.
#pragma once

#include "body/model/BodyModelManager.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/fields/Enums.h"

class UserScene {
public:
    using Entries = std::map<std::string, std::string>;

    static Entries Now() {
        atlas::BodyModelManager& body = atlas::BodyModelManager::Instance();
        const atlas::Bookmark stored = atlas::BookmarkFactory::CreateBookmark(body.GetBodyModel(), "", "", "");
        Entries scene;
        for (const auto& state : stored.objectStates)
            scene[*state.objectId] = engine::Format("{0} {1} {2:F3}", engine::EnumName(state.selectionType),
                                                    state.color->GetColor().ToHex(), state.hue);
        for (const auto& layer : stored.bodySystemLayerStates)
            scene["layers of " + engine::EnumName(layer.type)] = testing::PrintToString(layer.layers);
        for (const auto& object : body.SelectedObjects()) scene["selected"] += object->ObjectId() + " ";
        return scene;
    }
    // The structures that look otherwise than the user has left them.
    static Entries Covered() {
        Entries covered;
        for (const auto& [id, object] : atlas::BodyModelManager::Instance().GetBodyModel().ModelObjects) {
            const atlas::ObjectLook& own = object->OwnLook();
            if (object->GetSelectionType() != own.type || object->SpecialType() != own.display ||
                object->IsColorized() != !engine::Same(own.color, atlas::NullColor))
                covered[id] = engine::EnumName(object->GetSelectionType());
        }
        return covered;
    }
    static Entries Difference(const Entries& before, const Entries& now) {
        Entries changed;
        for (const auto& [key, value] : now)
            if (const auto old = before.find(key); old == before.end() || old->second != value)
                changed[key] = (old == before.end() ? "nothing" : old->second) + " -> " + value;
        for (const auto& [key, value] : before)
            if (!now.contains(key)) changed[key] = value + " -> nothing";
        return changed;
    }
};
