/*
 * Downloads a content database and swaps it in, once for the running program and once for the
 * program's own resources. Both ways end in Install, which has the new bytes opened and read
 * through by RequireUsable before the old file is touched. Faults travel as exceptions up to the
 * two entry points, which turn them into a message or a false.
 */
#include "shell/update/DownloadDatabase.h"

#include "body/model/BodyModelManager.h"
#include "content/database/DataControl.h"
#include "content/database/DatabaseFile.h"
#include "content/database/SkeletalHierarchyPartTable.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/io/Web.h"
#include "shell/start/OnStartupSetup.h"

namespace atlas::DownloadDatabase {

namespace {

constexpr int Ok = 200;

// Reads everything that a start reads. What is wrong with it is thrown.
void RequireUsable() {
    // The loads below fill temporary wrappers, so what they read is discarded; only whether they
    // throw matters.
    DataControl& data = DataControl::Instance();
    SkeletalHierarchyPartTable::RequireReadable(data.Connection());
    ContentWrapper().LoadFromDb();
    HierarchyWrapper hierarchies;
    hierarchies.LoadFromDb();
    data.GetBodyRegionContentObjects();
    // The comparison with the body is left out while no body model exists.
    if (BodyModelManager::InstanceExists() &&
        !OnStartupSetup::HasKnownStructure(BodyModelManager::Instance().GetBodyModel(), hierarchies))
        throw std::runtime_error("what came knows no structure of this body");
}

// Takes the place of the old file only when it is a whole content database.
void Install(const engine::Path& place, const engine::Bytes& database) {
    const engine::Path beside = place.string() + ".new";
    engine::Files::Write(beside, database);
    try {
        DataControl::Instance().Visit(beside, RequireUsable);
    } catch (...) {
        // Without this a rejected database would stay on disk beside the good one.
        engine::Files::Delete(beside);
        throw;
    }
    // Deleted before the installation, so that no copy is left even if that throws.
    engine::Files::Delete(beside);
    DatabaseFile::Install(place, database);
}

}  // namespace

// Both parameters are taken by value because the coroutine outlives the call; references could
// dangle after the first wait.
engine::Routine UpdateDatabaseAction(std::string address, BackendController::OnFinished onFinished) {
    engine::LogInfo("loading database from url: " + address);
    const std::shared_ptr<engine::WebRequest> request = engine::WebRequest::Get(address, nullptr);
    co_await request;
    DataControl::Instance().CloseDatabase();
    co_await engine::NextFrame();

    std::string extraMessage;
    // With another status nothing is installed and extraMessage stays empty, so onFinished has to
    // look at the request as well.
    if (BackendController::GetResponseCode(*request) == Ok) {
        try {
            Install(SqliteDatabase::GetDbFilePath(DataControl::DB_NAME), request->Body());
            DataControl::Instance().ReloadDatabase();
        } catch (const std::exception& error) {
            extraMessage = engine::Format("issue loading database: {0}! The present database stays.", error.what());
            engine::LogError(extraMessage);
        }
    }
    if (onFinished) onFinished(*request, extraMessage);
}

bool UpdateDBInResources(BackendController::DBUpdateType type) {
    const auto request = engine::WebRequest::GetBlocking(BackendController::GetDatabaseUrl(type));
    if (request->Failed()) {
        engine::LogError(request->Error());
        engine::LogError(request->BodyText());
        return false;
    }
    try {
        // There it is found before all others.
        Install(engine::Resources::Folders().front() / "db/somavista.bytes", request->Body());
        return true;
    } catch (const std::exception& error) {
        engine::LogError(error.what());
        return false;
    }
}

}  // namespace atlas::DownloadDatabase
