// The one way to the content database: installs and tests it at its first use, and loads, searches and saves its rows.
// Failures of the database are thrown.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "common/LocalizationContent.h"
#include "content/database/ContentMaps.h"
#include "content/database/SqliteDatabase.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/scene/Event.h"

namespace atlas {

class DataControl {
public:
    static constexpr std::string_view DB_NAME = "somavista.sqlite";
    static DataControl& Instance();

    void InitDatabase();
    SqliteDatabase& Connection();
    static bool IntegrityTest(SqliteDatabase& connection);
    // To replace the database: close it, put the new file in its place (DatabaseFile::Install), and reload.
    void CloseDatabase() { Connection().Close(); }
    void ReloadDatabase();
    // Runs it with another database file in the place of the installed one.
    void Visit(const engine::Path& file, const std::function<void()>& action);

    // --- structures ---
    ContentMaps LoadObjectContent(BodySystemsType system);                    // of any system but the skeleton
    engine::OrderedMap<std::string, ContentPtr> LoadSkeletonObjectContent();  // by object id
    ObjectHierarchies LoadObjectHierarchy(BodySystemsType system);
    engine::OrderedMap<std::string, std::shared_ptr<BodyRegionContentObject>> GetBodyRegionContentObjects();

    // --- bones ---
    SkeletalPartMaps LoadAllSkeletalPartHierarchyPerMainGroup();
    SkeletalPartList LoadSkeletalPartHierarchyByObjectId(std::string_view objectId, bool showHidden);
    SkeletalPartList LoadSkeletalPartHierarchyByExternalObjectsId(std::string_view externalObjectsId);
    SkeletalPartList FulltextSearchSkeletal(std::string_view searchText);  // hidden rows too
    HierarchyIOMaps LoadHierarchyIO();

    // These columns of a table as they are stored, beside "id".
    DataTable Cells(std::string_view table, std::vector<std::string> columns);

    // --- the small tables ---
    std::vector<LanguageEntry> LoadLanguages();
    std::map<int, LocalizationContent::Texts> LoadLocalization();                 // by language
    engine::OrderedMap<std::string, std::vector<QuestionEntry>> LoadQuestions();  // by category
    std::vector<RegionEntry> LoadRegions();
    std::vector<RegionObjectEntry> LoadRegionObjectData();
    std::vector<SexObjectEntry> LoadSexObjectData();
    BodySystemExtensionMaps LoadBodySystemExtension();

    // --- authoring: each writes one row, or what has changed in it since it was `before` ---
    // As the row is now: another program may have written it since it was loaded.
    SkeletalPartHierarchy Present(const SkeletalPartHierarchy& part);
    HierarchyIO Present(const HierarchyIO& hierarchyIO);
    AbstractObjectHierarchy Present(const AbstractObjectHierarchy& row);
    engine::Event<> OnRowSaved;  // of a structure, a group or an area of a bone
    void Save(const PartContent& content);
    void Save(const SkeletalPartHierarchy& part);
    void SaveChanges(const SkeletalPartHierarchy& part, const SkeletalPartHierarchy& before);
    void Save(const BodySystemExtension& extension);
    void SaveHierarchyIO(const HierarchyIO& hierarchyIO);
    void SaveChanges(const HierarchyIO& hierarchyIO, const HierarchyIO& before);
    // Its pivot, normal and body rotation. Regions are not saved.
    void SaveChanges(const AbstractObjectHierarchy& row, const AbstractObjectHierarchy& before);

private:
    std::unique_ptr<SqliteDatabase> _connection;
};

}  // namespace atlas
