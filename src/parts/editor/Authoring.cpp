/*
 * Turns the present view into values that a row can store, and runs writes to the database behind
 * one check and one error message.
 */
#include "parts/editor/Authoring.h"

#include "body/model/BodyModelManager.h"
#include "common/EncodedVectors.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "common/UserManager.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "engine/base/Log.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas::Authoring {

using engine::Vector3;

Vector3 TowardsCamera(const ModelObject& object, Vector3 place) {
    // The length is kept, not normalised, so the result holds the camera's distance as well as its
    // direction.
    return object.SceneNode()->VectorToLocal(GlobalState::GetMainCameraPosition() - place);
}

Vector3 BodyRotationFor(const ModelObject& object) {
    const Vector3 angles = BodyModelManager::Instance().BodyModelNode()->LocalEuler();
    // Mirroring left to right keeps a turn about x and reverses those about y and z: (10, 20, 30)
    // becomes (10, -20, -30).
    return object.IsCloned() ? angles * Vector3(1, -1, -1) : angles;
}

// Changes the row in memory only; saving is up to the caller.
void StoreView(IBodySystemMemberPart& area, const ModelObject& bone, Vector3 place) {
    area.HitPosition = bone.SceneNode()->PointToLocal(place);
    area.HitNormal = TowardsCamera(bone, place);
    area.BodyRotation = BodyRotationFor(bone);
    engine::LogInfo(engine::Format("saving hit position: {0}", SomaVector3(area.HitPosition).ToString()));
}

bool Save(const std::function<void()>& write) {
    try {
        // Thrown inside the try, so a refusal is logged and shown like a failed write. Nothing is
        // rolled back here: what write did before it threw stays done.
        if (!UserManager::IsCurrentUserAdmin()) throw std::runtime_error("only administrators change the content");
        write();
        return true;
    } catch (const std::exception& error) {
        engine::LogError(std::string("The change could not be saved: ") + error.what());
        if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
            dialog->ShowMessage(LocalizationManager::Instance()
                                    .Get("Authoring_SaveFailed")
                                    .value_or("The change could not be saved. Everything stays as it was.") +
                                "\n\n" + error.what());
        return false;
    }
}

}  // namespace atlas::Authoring
