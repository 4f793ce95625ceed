// A content database from the web service: only a whole one takes the place of the old one.
#include <gmock/gmock.h>

#include "content/database/DataControl.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "engine/io/Web.h"
#include "shell/update/BackendController.h"
#include "shell/update/DownloadDatabase.h"
#include "support/ContentDatabase.h"
#include "support/TestWorld.h"

using namespace atlas;
using namespace engine;
using testing::HasSubstr;

namespace {

using Headers = OrderedMap<std::string, std::string>;

// Starts each test with a database already installed from the assets, keeps its bytes for
// comparison, and has a controller to download with. The database has to be made before
// InitDatabase, and the installed file can only be read after it.
struct BackendTest : TestWorld {
    BackendTest() {
        content_database::Make(DataFolder() / "assets/db/somavista.sqlite");
        Settings::SetText("ContentBackend", "https://content.example");
        DataControl::Instance().InitDatabase();
        installed = Files::ReadBytes(Installed());
        backend = Node::Create("Backend")->Add<BackendController>();
    }
    static Path Installed() { return SqliteDatabase::GetDbFilePath(DataControl::DB_NAME); }

    // What kept the database from being installed.
    std::string Download(Headers headers, Bytes body) {
        // The handler holds copies of the headers and the body, so it does not depend on the
        // parameters of this call. It also notes the address, which the tests compare with the one
        // they expect.
        WebRequest::AnswerWith([=, this](std::string_view address) -> WebRequest::Answer {
            asked = address;
            return {.headers = headers, .body = body};
        });
        // An empty message is a real result, so the start value has to be a text that the callback
        // does not send. If no answer comes within 100 steps, this text is returned and the
        // caller's comparison fails.
        std::string message = "was not called";
        backend->DownloadDatabase([&](const WebRequest&, const std::string& extra) { message = extra; });
        for (int i = 0; i < 100 && message == "was not called"; ++i) Step();
        return message;
    }

    BackendController* backend;
    Bytes installed;
    std::string asked;
};

}  // namespace

TEST_F(BackendTest, AWholeDatabaseReplacesTheOldOne) {
    const Path other = DataFolder() / "other.sqlite";
    content_database::Make(other);
    // The extra row makes this database differ from the installed one, so equal bytes at the end
    // show that the file was really replaced.
    content_database::Run(other, "INSERT INTO region (id, name, cloned) VALUES (99, 'new', 0)");
    EXPECT_EQ(Download({{"STATUS", "HTTP/2 200"}}, Files::ReadBytes(other)), "");
    EXPECT_EQ(asked, "https://content.example/services/db/download_from_drive/localization");
    // With or without a slash at the end of the backend setting, the address comes out the same,
    // with no double slash before "services".
    Settings::SetText("ContentBackend", "https://content.example/");
    EXPECT_EQ(BackendController::GetDatabaseUrl(BackendController::DBUpdateType::localization), asked);
    EXPECT_EQ(Files::ReadBytes(Installed()), Files::ReadBytes(other));
}

// Whatever a start reads is read before the old database goes.
TEST_F(BackendTest, AnythingElseLeavesTheOldOne) {
    const std::string text = "this is no database";
    EXPECT_THAT(Download({{"STATUS", "HTTP/1.1 200 OK"}}, Bytes(text.begin(), text.end())),
                HasSubstr("file is not a database"));
    // Each statement leaves a file that SQLite still opens, but spoils one thing a start relies
    // on: a missing table, a text that occurs twice, or a value its reader cannot use. SQLite
    // stores the word 'deep' even in a number column, so it is the reader that has to object,
    // naming the row and the column.
    const std::pair<const char*, const char*> faults[] = {
        {"DROP TABLE hierarchy_body_region", "no such table: hierarchy_body_region"},
        {"INSERT INTO LocalizationData VALUES (8, 1, 'Echo', ''), (9, 1, 'Echo', '')", "the text Echo twice"},
        {"INSERT INTO hierarchy_venous (id, object_id, level) VALUES (950, 'v. cava', 'deep')",
         "row 950, column level"},
        {"INSERT INTO region VALUES (9, 'tail', 0, ',')", "row 9, column neighbours"},
    };
    for (const auto& [sql, fault] : faults) {
        const Path other = DataFolder() / "faulty.sqlite";
        // The last round's file still carries its fault. Without deleting it, a later round could
        // be refused for the wrong reason.
        Files::Delete(other);
        content_database::Make(other);
        content_database::Run(other, sql);
        EXPECT_THAT(Download({{"STATUS", "HTTP/1.1 200 OK"}}, Files::ReadBytes(other)), HasSubstr(fault));
    }
    EXPECT_EQ(Files::ReadBytes(Installed()), installed);
    // A 404 gives an empty message too, although its body is a whole database. An empty message
    // alone therefore does not tell that a file was installed; the bytes have to be compared as
    // well.
    EXPECT_EQ(Download({{"STATUS", "HTTP/1.1 404 Not Found"}}, installed), "");
    EXPECT_EQ(Files::ReadBytes(Installed()), installed);
    // No half-finished copy may stay beside the installed database after a refusal.
    EXPECT_FALSE(Files::Exists(Installed().string() + ".new"));
}

TEST_F(BackendTest, AuthorsMayReplaceTheBuiltInDatabase) {
    const Path other = DataFolder() / "other.sqlite";
    content_database::Make(other);
    content_database::Run(other, "INSERT INTO region (id, name, cloned) VALUES (99, 'new', 0)");
    const std::string text = "this is no database";
    const struct {
        const char* what;
        WebRequest::Answer answer;
        // The one case that is taken comes last, because it replaces the resource that the refused
        // cases expect to find unchanged. The error case carries a whole database as its body, so
        // it is the error and not the content that gets it refused.
        bool isTaken;
    } cases[] = {
        {"no database", {.body = Bytes(text.begin(), text.end())}, false},
        {"an error", {.error = "500 Internal Server Error", .body = Files::ReadBytes(other)}, false},
        {"a database", {.body = Files::ReadBytes(other)}, true},
    };
    for (const auto& fetch : cases) {
        // The answer may be held by reference, because UpdateDBInResources returns its result
        // directly and the handler is set anew for each case.
        WebRequest::AnswerWith([&](std::string_view address) {
            asked = address;
            return fetch.answer;
        });
        EXPECT_EQ(DownloadDatabase::UpdateDBInResources(BackendController::DBUpdateType::sex), fetch.isTaken)
            << fetch.what;
        EXPECT_EQ(asked, "https://content.example/services/db/download_from_drive/sex");
        // A refused answer must leave the built-in database equal to the installed one, which was
        // made from it. A taken one must be there byte for byte.
        EXPECT_EQ(Resources::Load<BytesAsset>("db/somavista")->bytes, fetch.isTaken ? fetch.answer.body : installed);
    }
}

TEST_F(BackendTest, CookiesStayOutOfTheLog) {
    WebRequest::AnswerWith([](std::string_view) -> WebRequest::Answer {
        return {.headers = Headers{{"STATUS", "HTTP/1.1 500 No"}, {"Set-Cookie", "secret"}, {"Server", "plain"}}};
    });
    backend->ClickedOnUpdateDatabaseButton();
    Step(20, 0.1f);
    const std::string log = Join(Logged(), "\n");
    // The harmless header has to be in the log first. If no headers were logged at all, the
    // absence of the cookie would prove nothing.
    EXPECT_THAT(log, HasSubstr("plain"));
    EXPECT_THAT(log, testing::Not(HasSubstr("secret")));
}

TEST_F(BackendTest, StatusLinesCountAsWhatTheySay) {
    // The code is the second word of the line and counts only if all of it is a number: "2x0"
    // gives 0, not 2. A line without a second word gives 0 as well, and so does an empty one.
    const std::pair<const char*, int> cases[] = {{"HTTP/1.1 200 OK", 200},        {"HTTP/2 200", 200},
                                                 {"HTTP/1.1 404 Not Found", 404}, {"HTTP", 0},
                                                 {"HTTP/1.1 2x0 OK", 0},          {"", 0}};
    for (const auto& [line, code] : cases) EXPECT_EQ(BackendController::parseResponseCode(line), code) << line;
}
