// A world with a small content database: every table is there and holds one row that nobody looks at. Tests add rows
// with Run() before the program first uses the database.
#pragma once

#include <gmock/gmock.h>

#include "common/LocalizationManager.h"
#include "content/database/DataControl.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "support/ContentDatabase.h"
#include "support/TestWorld.h"

// A structure of the body as the content sees it.
struct FakeObject : atlas::IModelObject {
    explicit FakeObject(std::string objectId, atlas::BodySystemsType itsSystem = atlas::BodySystemsType::Skeletal,
                        atlas::BodyObjectType itsType = atlas::BodyObjectType::ModelObjectType)
        : id(std::move(objectId)), system(itsSystem), type(itsType) {}

    std::string id;
    atlas::BodySystemsType system;
    atlas::BodyObjectType type;

    std::string ModelObjectId() const override { return id; }
    std::string GetId() const override { return id; }
    std::string GetLatin() const override { return id; }
    std::string DecoratedLatin() const override { return id; }
    std::string GetName() const override { return id; }
    std::string DecoratedName() const override { return "the " + id; }
    atlas::BodySystemsType GetBodySystem() const override { return system; }
    atlas::BodyObjectType GetBodyObjectType() const override { return type; }
    atlas::BodySystemsType GetParentSystemType() const override { return system; }
};

struct FakeBody : atlas::IBodyModel {
    std::vector<std::string> objects, foramina;

    std::shared_ptr<atlas::IModelObject> FindModelObject(std::string_view id) const override { return In(objects, id); }
    std::shared_ptr<atlas::IModelObject> FindForamen(std::string_view id) const override { return In(foramina, id); }

private:
    static std::shared_ptr<atlas::IModelObject> In(const std::vector<std::string>& ids, std::string_view id) {
        const bool isThere = std::find(ids.begin(), ids.end(), id) != ids.end();
        return isThere ? std::make_shared<FakeObject>(std::string(id)) : nullptr;
    }
};

class ContentWorld : public TestWorld {
protected:
    ContentWorld() { content_database::Make(BuiltInDatabase()); }

    // Changes the database that the program brings along.
    void Run(const std::string& sql) const { Run(BuiltInDatabase(), sql); }
    static void Run(const engine::Path& database, const std::string& sql) { content_database::Run(database, sql); }
    engine::Path BuiltInDatabase() const { return DataFolder() / "assets/db/somavista.sqlite"; }
    static engine::Path InstalledDatabase() {
        return atlas::SqliteDatabase::GetDbFilePath(atlas::DataControl::DB_NAME);
    }

    // Errors that the program logged since the last call.
    static std::vector<std::string> NewErrors() {
        std::vector<std::string> errors = Logged(engine::LogLevel::Error);
        engine::Log::StartRecording();
        return errors;
    }
};
