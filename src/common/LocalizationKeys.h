// Fixed keys of interface texts: the name of a value is the key. Scene files store the numbers, so the order holds.
#pragma once

#include <boost/describe.hpp>

namespace atlas {

// clang-format off

// Labels of buttons, menus and body systems, and the sides of structures.
#define SHORT_LOCALIZATION_KEYS(KEY)                                                                                  \
    KEY(UNKNOWN) KEY(DialogOk) KEY(DialogCancel) KEY(BodySystem_Skeletal) KEY(BodySystem_Connective)                  \
    KEY(BodySystem_Muscular) KEY(BodySystem_Arterial) KEY(BodySystem_Venous) KEY(BodySystem_Lymphatic)                \
    KEY(BodySystem_Nervous) KEY(BodySystem_Respiratory) KEY(BodySystem_Digestive) KEY(BodySystem_Endocrine)           \
    KEY(BodySystem_Urogenital) KEY(BodySystem_Integumentary) KEY(Menu_Search) KEY(Menu_Info) KEY(Menu_Regions)        \
    KEY(Menu_Multiple) KEY(Menu_Undo) KEY(Menu_Fit) KEY(Menu_Home) KEY(Menu_Bookmarks) KEY(Menu_Tools)                \
    KEY(Menu_Styles) KEY(Menu_Motion) KEY(Menu_HelpLines) KEY(Menu_Orbit) KEY(DONT_LOCALIZE)                          \
    KEY(Menu_InfoPanel_Brief) KEY(Menu_InfoPanel_Parts) KEY(Menu_InfoPanel_Surfaces) KEY(Submenu_Tools_Title)         \
    KEY(Submenu_Tools_Pins) KEY(Submenu_Tools_Text) KEY(Submenu_Tools_Paint) KEY(Submenu_Tools_Image)                 \
    KEY(Search_SearchPlaceholder) KEY(ActionButton_Hide) KEY(ActionButton_Isolate) KEY(ActionButton_Fade)             \
    KEY(ActionButton_FadeOthers) KEY(Menu_History) KEY(ActionButton_RemoveIsolation) KEY(Menu_Hierarchy)              \
    KEY(Menu_InfoPanel_Wikipedia) KEY(Bookmarks_Title) KEY(Bookmarks_CreateButton) KEY(Bookmarks_New_ScreenTitle)     \
    KEY(Bookmarks_New_Title) KEY(Bookmarks_New_Description) KEY(Bookmarks_New_Preview) KEY(Button_Create)             \
    KEY(Button_Cancel) KEY(Button_Ok) KEY(Warning) KEY(Menu_Redo) KEY(BodyObjectLeft) KEY(BodyObjectRight)            \
    KEY(Menu_BodyRegions) KEY(MultipleSelection) KEY(ActionButton_RemoveFade) KEY(Colorize_NoColor)                   \
    KEY(Colorize_Clear) KEY(Colorize_MultipleColors) KEY(Menu_InfoPanel_Hierarchy)

// Messages and prompts.
#define TEXT_LOCALIZATION_KEYS(KEY)                                                                                   \
    KEY(UNKNOWN) KEY(DONT_LOCALIZE) KEY(Bookmark_New_NoTitleSpecified) KEY(Bookmark_Name_AlreadyExists)               \
    KEY(PinLabel_SelectPlaceOnBody) KEY(PinLabel_ConfirmPlaceOnBody) KEY(Email_ShareScreenshot)                       \
    KEY(Menu_History_NoHistory) KEY(Paint3d_IsolationObjectNeeded) KEY(Alert_InformationTitle)                        \
    KEY(Search_NothingFound) KEY(Search_InputToSearch) KEY(ActionControl_NoObjectSelected)

// The names of the isolated body regions.
#define ANATOMY_LOCALIZATION_KEYS(KEY)                                                                                \
    KEY(UNKNOWN) KEY(DONT_LOCALIZE) KEY(IsolatedRegion_HeadAndNeck) KEY(IsolatedRegion_Abdomen)                       \
    KEY(IsolatedRegion_Back) KEY(IsolatedRegion_Thorax) KEY(IsolatedRegion_LowerLimb)                                 \
    KEY(IsolatedRegion_UpperLimb) KEY(IsolatedRegion_Pelvis)

// clang-format on

#define KEY_NAME(Name) Name,
// The list calls the macro it is given once for each name, and KEY_NAME makes an enumerator of it,
// numbered from 0: UNKNOWN is 0, DialogOk 1, DialogCancel 2, BodySystem_Skeletal 3. A name put in
// after DialogOk would push DialogCancel to 3, and a scene that stored 2 would mean the new name
// instead. Further names therefore go at the end, and one that is no longer needed keeps its
// place.
enum class ShortLocalizationKeys { SHORT_LOCALIZATION_KEYS(KEY_NAME) };
// The numbers hold within one enum only: DONT_LOCALIZE is 1 here but 28 in ShortLocalizationKeys,
// so a stored number cannot move from one type to another. Scoped enums let the lists share such
// names.
enum class TextLocalizationKeys { TEXT_LOCALIZATION_KEYS(KEY_NAME) };
// LocalizationManager::Get looks up the name of the value, so renaming an entry changes the key
// that is asked for, while its number stays. A value-initialized key is 0, thus UNKNOWN.
enum class AnatomyLocalizationKeys { ANATOMY_LOCALIZATION_KEYS(KEY_NAME) };
#undef KEY_NAME

// Described entry by entry: the one-line form takes no more than 52 names.
#define KEY_ENTRY(Name) BOOST_DESCRIBE_ENUM_ENTRY(ShortLocalizationKeys, Name)
// Runs the same list a second time, so a name added there reaches both the enum and its
// description. KEY_ENTRY is defined anew for each enum because the list hands over the name alone
// and the entry also needs the type. The descriptions stay in the namespace of the enums, since
// Boost.Describe finds them by argument-dependent lookup.
BOOST_DESCRIBE_ENUM_BEGIN(ShortLocalizationKeys)
SHORT_LOCALIZATION_KEYS(KEY_ENTRY)
BOOST_DESCRIBE_ENUM_END(ShortLocalizationKeys)
#undef KEY_ENTRY
#define KEY_ENTRY(Name) BOOST_DESCRIBE_ENUM_ENTRY(TextLocalizationKeys, Name)
BOOST_DESCRIBE_ENUM_BEGIN(TextLocalizationKeys)
TEXT_LOCALIZATION_KEYS(KEY_ENTRY)
BOOST_DESCRIBE_ENUM_END(TextLocalizationKeys)
#undef KEY_ENTRY
#define KEY_ENTRY(Name) BOOST_DESCRIBE_ENUM_ENTRY(AnatomyLocalizationKeys, Name)
BOOST_DESCRIBE_ENUM_BEGIN(AnatomyLocalizationKeys)
ANATOMY_LOCALIZATION_KEYS(KEY_ENTRY)
BOOST_DESCRIBE_ENUM_END(AnatomyLocalizationKeys)
#undef KEY_ENTRY

}  // namespace atlas
