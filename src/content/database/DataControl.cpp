/*
 * Holds one SQLite connection and turns its tables into the rows and maps that the program works
 * with. Loads, searches and saves ask Connection(), which opens the database when none is held, so
 * no call of InitDatabase() has to come first. The work on a single table is left to the table
 * types; added here are the filing by id, group or language, the refusal of some duplicates, and
 * the event after some saves. InitDatabase() puts a new connection through the list of integrity
 * checks, and Visit() swaps the connection that these methods share.
 */
#include "content/database/DataControl.h"

#include "content/database/ContentTable.h"
#include "content/database/HierarchyTable.h"
#include "content/database/ReferenceTables.h"
#include "content/database/SkeletalHierarchyPartTable.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"

namespace atlas {

namespace {

// The label goes to the log alone. The test is a plain function pointer, so that checks of
// differently typed tables fit into one constexpr array.
struct IntegrityCheck {
    std::string_view label;
    bool (*test)(SqliteDatabase& connection);
};

// The system is a template argument because the array takes functions of the connection alone:
// Content<Venous> is such a function, and builds ContentTable(Venous) when it is called.
template <BodySystemsType System>
bool Content(SqliteDatabase& connection) {
    return ContentTable(System).TestIntegrity(connection);
}
template <BodySystemsType System>
bool Hierarchy(SqliteDatabase& connection) {
    return HierarchyTable(System).TestIntegrity(connection);
}
// The table is bound by reference at compile time, so it has to be an object of static storage,
// not a local one.
template <const auto& Table>
bool Reference(SqliteDatabase& connection) {
    return Table.TestIntegrity(connection);
}
bool Attachments(SqliteDatabase& connection) {
    // Keeps to the rows that LoadHierarchyIO() reads, and to one of them.
    return HierarchyIOTable.TestIntegrity(connection, "WHERE hidden == 0 LIMIT 1");
}

using enum BodySystemsType;
// IntegrityTest() goes from the top down and stops at the first failure, so of several broken
// tables the log names the topmost. A label selects nothing; the function beside it decides which
// table is tested.
constexpr IntegrityCheck IntegrityChecks[] = {
    {"skeletal_hierarchy_part", SkeletalHierarchyPartTable::TestIntegrity},
    {"skeletal_hierarchy", Hierarchy<Skeletal>},
    {"connective_hierarchy", Hierarchy<Connective>},
    {"muscular_hierarchy", Hierarchy<Muscular>},
    {"skeletal_content", Content<Skeletal>},
    {"connective_content", Content<Connective>},
    {"muscular_content", Content<Muscular>},
    {"hierarchy_io", Attachments},
    {"content_urinary", Content<Urogenital>},
    {"hierarchy_urinary", Hierarchy<Urogenital>},
    {"content_respiratory", Content<Respiratory>},
    {"hierarchy_respiratory", Hierarchy<Respiratory>},
    {"content_generalanatomy", Content<GeneralAnatomy>},
    {"hierarchy_generalanatomy", Hierarchy<GeneralAnatomy>},
    {"content_digestive", Content<Digestive>},
    {"hierarchy_digestive", Hierarchy<Digestive>},
    {"hierarchy_arterial", Hierarchy<Arterial>},
    {"content_arterial", Content<Arterial>},
    {"hierarchy_venous", Hierarchy<Venous>},
    {"content_venous", Content<Venous>},
    {"hierarchy_nervous", Hierarchy<Nervous>},
    {"hierarchy_regions", Hierarchy<Regions>},
    {"content_nervous", Content<Nervous>},
    {"bodysystem_extension", Reference<BodySystemExtensionTable>},
    {"Languages", Reference<LanguageContentTable>},
    {"LocalizationData", Reference<LocalizationContentTable>},
    {"QuestionData", Reference<QuestionContentTable>},
    {"RegionObjectData", Reference<RegionObjectDataTable>},
    {"SexObjectData", Reference<SexObjectDataTable>},
    {"RegionEntryTable", Reference<RegionEntryTable>},
    {"CNSContentTable", Content<CNS>},
    {"CNSHierarchyTable", Hierarchy<CNS>},
    {"EndocrynContentTable", Content<Endocryn>},
    {"EndocrynHierarchyTable", Hierarchy<Endocryn>},
    {"SensoryContentTable", Content<Sensory>},
    {"SensoryHierarchyTable", Hierarchy<Sensory>},
    {"LymphaticContentTable", Content<Lymphatic>},
    {"LymphaticHierarchyTable", Hierarchy<Lymphatic>},
};
// Has to be changed together with the array: a check that is dropped or added by mistake then
// stops the build.
static_assert(std::size(IntegrityChecks) == 38);

}  // namespace

DataControl& DataControl::Instance() { return engine::Single<DataControl>::Instance(); }

void DataControl::InitDatabase() {
    // Makes repeated calls free of cost, which Connection() relies on, as it comes through here
    // each time. During Visit() it also keeps the visited file in place.
    if (_connection) return;
    engine::LogInfo(std::string(64, '-') + "Creating new connection");
    const double start = engine::Clock::Stopwatch();
    _connection = std::make_unique<SqliteDatabase>(DB_NAME);
    // A test that throws counts as failed too, since IntegrityTest() catches it. The connection is
    // then made anew under the same name.
    if (!IntegrityTest(*_connection)) {
        engine::LogError("database integrity test fails, deletes the current one, creates new one; path: " +
                         SqliteDatabase::GetDbFilePath(DB_NAME).string());
        _connection = std::make_unique<SqliteDatabase>(DB_NAME);
    }
    // The cast cuts off the fraction: 0.0428 on the stopwatch becomes 42.8 and is logged as 42 ms.
    const auto milliseconds = static_cast<int>((engine::Clock::Stopwatch() - start) * 1000);
    engine::LogInfo(engine::Format("{0}Connection creation took {1} ms", std::string(63, '-'), milliseconds));
}

// The reference is good until _connection is replaced, as Visit() does at its start and end, so
// fetch it anew for each use rather than keep it.
SqliteDatabase& DataControl::Connection() {
    InitDatabase();
    return *_connection;
}

// After CloseDatabase() the connection object still exists, merely closed, so the first branch is
// the usual one. Neither branch runs IntegrityTest().
void DataControl::ReloadDatabase() {
    if (_connection)
        _connection->TakeAsOwn();
    else
        _connection = std::make_unique<SqliteDatabase>(DB_NAME);
}

// OpenExisting() runs before the exchange, so when it throws, the installed connection has not
// been touched. Afterwards the destructor of `back` returns it, whether the action ends normally
// or throws. If none was open before, none is held afterwards, and the next Connection() opens the
// installed database.
void DataControl::Visit(const engine::Path& file, const std::function<void()>& action) {
    struct Return {
        std::unique_ptr<SqliteDatabase>& connection;
        std::unique_ptr<SqliteDatabase> installed;
        ~Return() { connection = std::move(installed); }
    } const back{_connection, std::exchange(_connection, SqliteDatabase::OpenExisting(file))};
    // Whatever the action loads or saves through this object goes to the visited file.
    action();
}

// Works on the connection it is given and not on the held one, so a database can be tested before
// it is taken into use.
bool DataControl::IntegrityTest(SqliteDatabase& connection) {
    try {
        for (const IntegrityCheck& check : IntegrityChecks) {
            if (check.test(connection)) continue;
            engine::LogError("Integrity test for " + std::string(check.label) + " failed!");
            return false;
        }
        return true;
    } catch (const std::exception& error) {
        // An exception, such as a DataError for a cell of the wrong kind, becomes a plain false,
        // so callers have one kind of failure to handle.
        engine::LogError(std::string("Database integrity test failed: ") + error.what());
        return false;
    }
}

// --- structures ---

ContentMaps DataControl::LoadObjectContent(BodySystemsType system) {
    // The ContentTable lives for this call and holds no rows, so each call reads the database
    // again and gives maps of its own.
    return ContentTable(system).GetContentObjects(Connection());
}

engine::OrderedMap<std::string, ContentPtr> DataControl::LoadSkeletonObjectContent() {
    return ContentTable(Skeletal).LoadSkeletonObjectContent(Connection());
}

ObjectHierarchies DataControl::LoadObjectHierarchy(BodySystemsType system) {
    return HierarchyTable(system).LoadObjectHierarchies(Connection());
}

engine::OrderedMap<std::string, std::shared_ptr<BodyRegionContentObject>> DataControl::GetBodyRegionContentObjects() {
    engine::OrderedMap<std::string, std::shared_ptr<BodyRegionContentObject>> regions;
    for (BodyRegionContentObject& region : BodyRegionTable.LoadAll(Connection())) {
        // A copy, because the region is moved into its shared object before emplace() can report a
        // duplicate, and the message still needs the id.
        const std::string id = region.ModelObjectId();
        // Regions without a model object are left out before the duplicate test, so several of
        // them are no contradiction.
        if (id.empty()) continue;
        if (!regions.emplace(id, std::make_shared<BodyRegionContentObject>(std::move(region))).second)
            throw DataError("The content database has the body region " + id + " twice");
    }
    return regions;
}

// --- bones ---

SkeletalPartMaps DataControl::LoadAllSkeletalPartHierarchyPerMainGroup() {
    return SkeletalHierarchyPartTable::LoadAllSkeletalPartHierarchyPerMainGroup(Connection());
}

SkeletalPartList DataControl::LoadSkeletalPartHierarchyByObjectId(std::string_view objectId, bool showHidden) {
    return SkeletalHierarchyPartTable::LoadSkeletalPartHierarchyByObjectId(Connection(), objectId, showHidden);
}

SkeletalPartList DataControl::LoadSkeletalPartHierarchyByExternalObjectsId(std::string_view externalObjectsId) {
    return SkeletalHierarchyPartTable::LoadSkeletalPartHierarchiesByExternalObjectId(Connection(), externalObjectsId);
}

SkeletalPartList DataControl::FulltextSearchSkeletal(std::string_view searchText) {
    return SkeletalHierarchyPartTable::FulltextSearch(Connection(), searchText, true);
}

HierarchyIOMaps DataControl::LoadHierarchyIO() {
    HierarchyIOMaps maps;
    for (HierarchyIO& row : HierarchyIOTable.LoadAll(Connection(), "WHERE hidden == 0")) {
        // Both maps point to this one object: an attachment found by its bone is the same as the
        // one found by its muscle.
        const auto attachment = std::make_shared<HierarchyIO>(std::move(row));
        maps.perBone[attachment->BoneId].push_back(attachment);
        maps.perMuscle[attachment->MuscleId].push_back(attachment);
    }
    return maps;
}

DataTable DataControl::Cells(std::string_view table, std::vector<std::string> columns) {
    // The id is put first, so a call for {"a", "b"} reads "id", "a", "b", and the first cell of
    // each row tells which row it is.
    columns.insert(columns.begin(), "id");
    std::optional<DataTable> cells = SelectFrom(Connection(), table, columns, "", {});
    // A missing result means that the table could not be read. It is kept apart from a table
    // without rows, which is returned as it is.
    if (!cells) ThrowUnreadable(Connection(), table);
    return std::move(*cells);
}

// --- the small tables ---

std::vector<LanguageEntry> DataControl::LoadLanguages() { return LanguageContentTable.LoadAll(Connection()); }

std::map<int, LocalizationContent::Texts> DataControl::LoadLocalization() {
    std::map<int, LocalizationContent::Texts> texts;
    for (LocalizationEntry& entry : LocalizationContentTable.LoadAll(Connection())) {
        // Key and language are taken out first, because the entry is moved away and the message
        // for a duplicate needs both.
        const std::string key = entry.Key;
        const int language = entry.LanguageCode;
        // The key has to be unique within its language only: the same key in languages 1 and 2
        // gives two texts, twice in language 1 it throws.
        if (!texts[language].emplace(key, std::move(entry)).second)
            throw DataError(
                engine::Format("The content database has the text {0} twice in language {1}", key, language));
    }
    return texts;
}

engine::OrderedMap<std::string, std::vector<QuestionEntry>> DataControl::LoadQuestions() {
    engine::OrderedMap<std::string, std::vector<QuestionEntry>> questions;
    for (QuestionEntry& question : QuestionContentTable.LoadAll(Connection()))
        questions[question.Category].push_back(question);
    // Within a category the questions keep the order in which LoadAll() gave them.
    return questions;
}

std::vector<RegionEntry> DataControl::LoadRegions() { return RegionEntryTable.LoadAll(Connection()); }

std::vector<RegionObjectEntry> DataControl::LoadRegionObjectData() {
    return RegionObjectDataTable.LoadAll(Connection());
}

std::vector<SexObjectEntry> DataControl::LoadSexObjectData() { return SexObjectDataTable.LoadAll(Connection()); }

BodySystemExtensionMaps DataControl::LoadBodySystemExtension() {
    BodySystemExtensionMaps maps;
    for (const BodySystemExtension& extension : BodySystemExtensionTable.LoadAll(Connection())) {
        // Stands before SystemEnum() and ends with the loop's pass. Its lambda refers to
        // `extension`, so it must not outlive that pass.
        const engine::LogPlace place(
            [&] { return PlaceText(BodySystemExtensionTable.Name(), DataValue(extension.DbId), "system"); });
        // The two maps get separate copies, unlike those of LoadHierarchyIO(): a change to one is
        // not seen in the other.
        maps.perSystem[extension.SystemEnum()].push_back(extension);
        maps.perObjectId[extension.ObjectId].push_back(extension);
    }
    return maps;
}

// --- authoring ---

SkeletalPartHierarchy DataControl::Present(const SkeletalPartHierarchy& part) {
    // Only the DbId of the argument is used; its other fields may be out of date.
    return SkeletalHierarchyPartTable::LoadRow(Connection(), part.DbId);
}

HierarchyIO DataControl::Present(const HierarchyIO& hierarchyIO) {
    return HierarchyIOTable.LoadRow(Connection(), hierarchyIO.DbId);
}

AbstractObjectHierarchy DataControl::Present(const AbstractObjectHierarchy& row) {
    // The row's own body system picks the table, since a DbId alone does not tell which one it
    // belongs to.
    return HierarchyTable(row.GetBodySystem()).LoadRow(Connection(), row.DbId);
}

void DataControl::Save(const PartContent& content) {
    ContentTable(content.GetBodySystem()).Save(Connection(), content);
    // Comes after the write, so a save that throws raises no event.
    OnRowSaved.Raise();
}

void DataControl::Save(const SkeletalPartHierarchy& part) {
    SkeletalHierarchyPartTable::Save(Connection(), part);
    OnRowSaved.Raise();
}

void DataControl::SaveChanges(const SkeletalPartHierarchy& part, const SkeletalPartHierarchy& before) {
    SkeletalHierarchyPartTable::SaveChanges(Connection(), part, before);
    OnRowSaved.Raise();
}

void DataControl::Save(const BodySystemExtension& extension) {
    // Raises no OnRowSaved, nor do the saves of attachments and hierarchy rows below.
    BodySystemExtensionTable.Save(Connection(), extension.DbId, extension);
}

void DataControl::SaveHierarchyIO(const HierarchyIO& hierarchyIO) {
    HierarchyIOTable.Save(Connection(), hierarchyIO.DbId, hierarchyIO);
}

void DataControl::SaveChanges(const HierarchyIO& hierarchyIO, const HierarchyIO& before) {
    HierarchyIOTable.SaveChanges(Connection(), hierarchyIO.DbId, hierarchyIO, before);
}

void DataControl::SaveChanges(const AbstractObjectHierarchy& row, const AbstractObjectHierarchy& before) {
    // For a region it returns without an error and without opening the database.
    if (row.GetBodySystem() != Regions) HierarchyTable(row.GetBodySystem()).SaveChanges(Connection(), row, before);
}

}  // namespace atlas
