/*
 * Supplies the two sources of folders for ePosters and the two questions asked of either. The
 * ready-made tree is a constant built once in memory, while the user's folders are taken from the
 * settings on each call. Both come as the same nested type, so NameOf and SearchFoldersRecursive
 * work on a folder without knowing its source. A folder owns its subfolders by value, so a tree
 * has no cycles and a walk down it comes to an end.
 */
#include "bookmarks/store/FolderStructure.h"

#include "common/LocalizationManager.h"
#include "common/SettingsStore.h"

namespace atlas {

// The tree is a local static: it is built at the first call, which C++ guards against several
// threads, and the reference stays valid until the program ends. Callers share this one object and
// can't change it. The list has a single root, the chapters are its subfolders, and the sections
// are theirs, so it is three levels deep. Each entry gives two texts and then, if it has any, its
// subfolders in braces. An entry without the third part, such as "bones_tbra", is a leaf. When
// adding a section, put it inside the inner braces of its chapter, or it becomes a chapter itself.
const FolderList& CodeUtils::FolderStructure() {
    // clang-format off
    static const FolderList tree{{"tabrelo_anatomy", "TabreloAnatomyFolder", {
        {"general_anatomy_tbra", "GeneralAnatomyTBRAFolder"},
        {"bones_tbra", "BonesTBRAFolder"},
        {"joints_tbra", "JointsTBRAFolder", {
            {"skull_joints_tbra", "SkullJointsTBRAFolder"},
            {"vert_joints_tbra", "VertJointsTBRAFolder"},
            {"thor_joints_tbra", "ThorJointsTBRAFolder"},
            {"upper_limb_joints_tbra", "UpperLimbJointsTBRAFolder"},
            {"lower_limb_joints_tbra", "LowerLimbJointsTBRAFolder"}}},
        {"muscles_tbra", "MusclesTBRAFolder", {
            {"head_muscles_tbra", "HeadMusclesTBRAFolder"},
            {"neck_muscles_tbra", "NeckMusclesTBRAFolder"},
            {"back_muscles_tbra", "BackMusclesTBRAFolder"},
            {"thor_muscles_tbra", "ThorMusclesTBRAFolder"},
            {"abdomen_muscles_tbra", "AbdomenMusclesTBRAFolder"},
            {"pelvic_muscles_tbra", "PelvicMusclesTBRAFolder"},
            {"upper_muscles_tbra", "UpperMusclesTBRAFolder"},
            {"lower_muscles_tbra", "LowerMusclesTBRAFolder"}}},
        {"digestive_tbra", "DigestiveSystemTBRAFolder", {
            {"oral_digestive_tbra", "OralDigestiveTBRAFolder"},
            {"pharynx_digestive_tbra", "PharynxDigestiveTBRAFolder"},
            {"oesophagus_digestive_tbra", "OesophagusDigestiveTBRAFolder"},
            {"stomach_digestive_tbra", "StomachDigestiveTBRA"},
            {"smallintestine_digestive_tbra", "SmallIntestineTBRAFolder"},
            {"largeintestine_digestive_tbra", "LargeIntestineDigestiveTBRAFolder"},
            {"liver_digestive_tbra", "LiverDigestiveTBRAFolder"},
            {"gall_digestive_tbra", "GallDigestiveTBRAFolder"},
            {"pancreas_digestive_tbra", "PancreasDigestiveTBRAFolder"}}},
        {"respiratory_tbra", "RespiratorySystemTBRAFolder", {
            {"nose_respiratory_tbra", "NoseRespiratoryTBRAFolder"},
            {"nasal_respiratory_tbra", "NasalRespiraotyrTBRAFolder"},
            {"paranasal_respiratory_tbra", "ParanasalRespiratoryTBRAFolder"},
            {"pharynx_respiratory_tbra", "PharynxRespiratoryTBRAFolder"},
            {"larynx_respiratory_tbra", "LarynxRespiratoryTBRAFolder"},
            {"trachea_respiratory_tbra", "TracheaRespiratoryTBRAFolder"},
            {"bronchi_respiratory_tbra", "BronchiRespiratoryTBRAFolder"},
            {"lungs_respiratory_tbra", "LungsRespiratoryTBRAFolder"},
            {"pleura_respiratory_tbra", "PleuraRespiratoryTBRAFolder"}}},
        {"urinary_tbra", "UrinarySystemTBRAFolder", {
            {"kidneys_urinary_tbra", "KidneysUrinaryTBRAFolder"},
            {"renal_pelvis_tbra", "RenalPelvisTBRAFolder"},
            {"ureter_pelvis_tbra", "UreterPelvisTBRAFolder"},
            {"urinary_pelvis_tbra", "UrinaryPelvisTBRAFolder"},
            {"female_urethra_pelvis_tbra", "FemalUrethraPelvisTBRAFolder"}}},
        {"genital_tbra", "GenitalTBRAFolder", {
            {"male_genital_tbra", "MaleGeniralTBRAFolder"},
            {"female_genital_tbra", "FemaleGeniralTBRAFolder"}}},
        {"heart_blood_vessels_tbra", "HeartBloodVesselsTBRAFolder", {
            {"heart_heart_blood_vessels_tbra", "HeartHeartBloodVesselsTBRAFolder"},
            {"arteries_heart_blood_vessels_tbra", "ArteriesHeartBloodVesselsTBRAFolder"},
            {"veins_heart_blood_vessels_tbra", "VeinsHeartBloodVesselsTBRAFolder"}}},
        {"lymphatic_immune_tbra", "LymphaticImmuneTBRAFolder", {
            {"vessels_ymphatic_immune_tbra", "VesselsLymphaticImmuneTBRAFolder"},
            {"thymus_lymphatic_immune_tbra", "ThymusLymphaticImmuneTBRAFolder"},
            {"marrow_lymphatic_immune_tbra", "MarrowLymphaticImmuneTBRAFolder"},
            {"spleen_lymphatic_immune_tbra", "SpleenLymphaticImmuneTBRAFolder"},
            {"tonsils_lymphatic_immune_tbra", "TonsilsLymphaticImmuneTBRAFolder"},
            {"nonenc_lymphatic_immune_tbra", "NonencLymphaticImmuneTBRAFolder"},
            {"nodes_lymphatic_immune_tbra", "NodesLymphaticImmuneTBRAFolder"}}},
        {"peripheral_nervous_tbra", "PeripheralNervousTBRAFolder", {
            {"spinal_peripheral_nervous_tbra", "SpinalPeripheralNervousTBRAFolder"},
            {"cranial_peripheral_nervous_tbra", "CranialPeripheralNervousTBRAFolder"},
            {"autonomic_peripheral_nervous_tbra", "AutonomicPeripheralNervousTBRAFolder"}}},
        {"central_nervous_tbra", "CentralNervousTBRAFolder", {
            {"spinal_central_nervous_tbra", "SpinalCentralNervousTBRAFolder"},
            {"brainstem_central_nervous_tbra", "BrainstemCentralNervousTBRAFolder"},
            {"reticular_central_nervous_tbra", "ReticularCentralNervousTBRAFolder"},
            {"cerebellum_central_nervous_tbra", "CerebellumCentralNervousTBRAFolder"},
            {"diencephalon_central_nervous_tbra", "DiencephalonCentralNervousTBRAFolder"},
            {"telencephalon_central_nervous_tbra", "TelencephalonCentralNervousTBRAFolder"},
            {"limbic_central_nervous_tbra", "LimbicCentralNervousTBRAFolder"},
            {"sensory_central_nervous_tbra", "SensoryCentralNervousTBRAFolder"},
            {"motor_central_nervous_tbra", "MotorCentralNervousTBRAFolder"},
            {"special_central_nervous_tbra", "SpecialCentralNervousTBRAFolder"},
            {"ventricular_central_nervous_tbra", "VentricularCentralNervousTBRAFolder"},
            {"blood_central_nervous_tbra", "BloodCentralNervousTBRAFolder"}}},
        {"senses_skin_tbra", "SensesSkinTBRAFolder", {
            {"internal_senses_skin_tbra", "InternalSensesSkinTBRAFolder"},
            {"olfactopry_senses_skin_tbra", "OlfactorySensesSkinTBRAFolder"},
            {"gustory_senses_skin_tbra", "GustorySensesSkinTBRAFolder"},
            {"hearing_senses_skin_tbra", "HearingSensesSkinTBRAFolder"},
            {"visual_senses_skin_tbra", "VisualSensesSkinTBRAFolder"},
            {"touch_senses_skin_tbra", "TouchSensesSkinTBRAFolder"},
            {"skin_senses_skin_tbra", "SkinSensesSkinTBRAFolder"},
            {"breast_senses_skin_tbra", "BreastSensesSkinTBRAFolder"}}},
        {"endocrine_tbra", "EndocrineTBRAFolder", {
            {"pituitary_endocrine_tbra", "PituitaryEndocrineTBRAFolder"},
            {"pineal_endocrine_tbra", "PinealEndocrineTBRAFolder"},
            {"pancreas_endocrine_tbra", "PancreasEndocrineTBRAFolder"},
            {"thyr_endocrine_tbra", "ThyrEndocrineTBRAFolder"},
            {"adrenal_endocrine_tbra", "AdrenalEndocrineTBRAFolder"},
            {"glands_homones_endocrine_tbra", "GlandsHormonesEndocrineTBRAFolder"}}},
    }}};
    // clang-format on
    return tree;
}

// Unlike the ready-made tree, this comes by value: the caller gets a list of its own, and changing
// it does not change the settings. Take it once and keep it while iterating, since two calls give
// two different lists, whose iterators must not be mixed.
FolderList UserFolders() {
    // Settings that hold no folders yet give an empty list, so callers need no case of their own
    // for a new user. The list is a member of a temporary, hence the return by value; a reference
    // to it would dangle.
    return SettingsStore::GetUserBookmarkFolders().value_or(BookmarkStructureFolderList()).Folders;
}

// The same field serves both kinds of folder: the name is first tried as a key of the
// localization, and only when that gives an empty text is it shown as it stands. A user's folder
// whose typed name happens to equal a key is therefore shown with the text of that key.
std::string NameOf(const BookmarkStructureFolder& folder) {
    std::string name = Localized(folder.Name);
    return name.empty() ? folder.Name : name;
}

// Walks depth first and returns a set, so that a caller can ask whether an id lies anywhere in
// this branch. For the ready-made "joints_tbra" the result has six ids, its own and those of its
// five sections; for "bones_tbra", which has no subfolders, it has just the one.
IdSet SearchFoldersRecursive(const BookmarkStructureFolder& folder) {
    // The folder's own id goes in first, so the result is never empty, and what is filed directly
    // in a parent is found along with what lies in its subfolders.
    IdSet ids{folder.ID};
    // The merge takes over the nodes of the temporary set instead of copying their texts. An id
    // that is already there stays behind and goes with the temporary, so duplicates do no harm.
    for (const BookmarkStructureFolder& subfolder : folder.Subfolders) ids.merge(SearchFoldersRecursive(subfolder));
    return ids;
}

}  // namespace atlas
