#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/Async.h"
#include "engine/base/Text.h"
#include "engine/fields/Dump.h"
#include "engine/io/Desktop.h"
#include "engine/io/Programs.h"
#include "engine/io/Reports.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "engine/io/Sound.h"
#include "engine/io/Web.h"
#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Answers each path with fixed bytes; a path without an answer is left waiting.
class LocalServer {
public:
    // The port is left at zero, so the system picks a free one, and getsockname tells which. The
    // thread starts last, when the socket is listening and the port is known.
    explicit LocalServer(std::map<std::string, std::string> answers) : _answers(std::move(answers)) {
        _socket = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof(address);
        bind(_socket, reinterpret_cast<sockaddr*>(&address), length);
        listen(_socket, 8);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &length);
        _port = ntohs(address.sin_port);
        _thread = std::thread([this] { Serve(); });
    }
    ~LocalServer() { Close(); }
    // May be called twice, by a test and then by the destructor: a joined thread is no longer
    // joinable, and the sockets are exchanged for empty values. The thread has to end before they
    // are closed, since it uses them without a lock.
    void Close() {
        _isClosing = true;
        if (_thread.joinable()) _thread.join();
        for (const int open : std::exchange(_waiting, {})) close(open);
        if (_socket >= 0) close(std::exchange(_socket, -1));
    }
    std::string Address(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(_port) + path; }

private:
    void Serve() {
        while (!_isClosing) {
            pollfd waiting{_socket, POLLIN, 0};
            // Waits at most 20 milliseconds at a time, so that the loop soon notices that the
            // server is closing.
            if (poll(&waiting, 1, 20) <= 0) continue;
            const int client = accept(_socket, nullptr, nullptr);
            char request[4096];
            const ssize_t size = recv(client, request, sizeof(request), 0);
            const std::vector<std::string> fields =
                Split(std::string_view(request, static_cast<std::size_t>(std::max<ssize_t>(size, 0))), " ");
            const auto answer = _answers.find(fields.size() > 1 ? fields[1] : "");
            if (answer == _answers.end()) {
                // Kept open on purpose: closing it would be an answer of its own, and the client
                // is to see a server that stays silent.
                _waiting.push_back(client);
                continue;
            }
            // Without the flag, a client that has hung up would end the whole process by a signal.
            send(client, answer->second.data(), answer->second.size(), MSG_NOSIGNAL);
            close(client);
        }
    }

    std::map<std::string, std::string> _answers;
    int _socket = -1;
    int _port = 0;
    // Set by the test's thread and read by the server's. The list below is touched by the server's
    // alone until that is joined.
    std::atomic<bool> _isClosing = false;
    std::vector<int> _waiting;
    std::thread _thread;
};

class Services : public TestWorld {
protected:
    // Keeps a proxy set in the environment from taking the requests to the local server.
    Services() { setenv("no_proxy", "127.0.0.1", 1); }
    template <class Condition>
    static void StepUntil(Condition condition) {
        // Requests take real time, which the steps of the world do not provide, hence the short
        // sleep. There is no limit here, so the condition must be one that comes true at some
        // time.
        while (!condition()) {
            Step();
            usleep(10'000);
        }
    }
    static std::shared_ptr<WebRequest> Fetch(const std::string& address) {
        auto request = WebRequest::Get(address, nullptr);
        // Even a request that is bound to fail must not be done within the call; callers can still
        // attach to it.
        EXPECT_FALSE(request->IsDone());
        StepUntil([&] { return request->IsDone(); });
        return request;
    }
};

}  // namespace

TEST_F(Services, WebRequestsTellWhatCameBack) {
    // The first answer has no words after its 200. The status is told as "200 OK" nevertheless,
    // and the headers keep the order of arrival with STATUS in front, not that of the alphabet.
    LocalServer server({{"/bare", "HTTP/1.1 200\r\nB-Header: 1\r\nA-Header: 2\r\nContent-Length: 4\r\n\r\nbody"},
                        {"/moved", "HTTP/1.1 302 Found\r\nLocation: /bare\r\nOld: yes\r\nContent-Length: 0\r\n\r\n"},
                        {"/missing", "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone"},
                        {"/cut", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"},
                        {"/file", "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n"}});
    const auto bare = Fetch(server.Address("/bare"));
    EXPECT_FALSE(bare->Failed()) << bare->Error();
    EXPECT_EQ(bare->BodyText(), "body");
    std::vector<std::string> names;
    for (const auto& [name, value] : *bare->Headers()) names.push_back(name);
    EXPECT_THAT(names, ElementsAre("STATUS", "B-Header", "A-Header", "Content-Length"));
    EXPECT_EQ(bare->Headers()->at("STATUS"), "HTTP/1.1 200 OK");

    const auto moved = Fetch(server.Address("/moved"));
    EXPECT_EQ(moved->BodyText(), "body");
    // Of a redirect only the last answer is told; headers of the one before are gone.
    EXPECT_FALSE(moved->Headers()->contains("Old"));

    const auto missing = Fetch(server.Address("/missing"));
    // An error status counts as a failure, but its body and headers are still there to be read.
    EXPECT_EQ(missing->Error(), "404 Not Found");
    EXPECT_EQ(missing->BodyText(), "gone");
    EXPECT_EQ(missing->Headers()->at("STATUS"), "HTTP/1.1 404 Not Found");

    // One answer breaks off after 4 of 100 bytes, the other leads from the web to a local file.
    // Both leave neither headers nor a part of the body.
    for (const char* path : {"/cut", "/file"}) {
        const auto failed = Fetch(server.Address(path));
        EXPECT_TRUE(failed->Failed()) << path;
        EXPECT_EQ(failed->Headers(), std::nullopt) << path;
        EXPECT_EQ(failed->BodyText(), "") << path;
    }
    EXPECT_EQ(WebRequest::GetBlocking(server.Address("/bare"))->BodyText(), "body");
    // From here on nobody listens at the port, so the request fails without any answer.
    server.Close();
    const auto closed = Fetch(server.Address("/bare"));
    EXPECT_TRUE(closed->Failed());
    EXPECT_EQ(closed->Headers(), std::nullopt);
    EXPECT_TRUE(WebRequest::GetBlocking("file:///etc/passwd")->Failed());
}

TEST_F(Services, StalledRequestsFailAndDeadOwnersHearNothing) {
    LocalServer server({});
    auto owner = std::make_unique<Object>();
    const auto forgotten = WebRequest::Get(server.Address("/never"), owner.get());
    forgotten->WhenDone([] { FAIL() << "its owner is gone"; });
    Step();
    // The owner goes while the request is under way. Its callback is not called from then on, and
    // nothing waits for the request any more.
    owner.reset();
    Background::FinishAll();  // comes back at once
    EXPECT_FALSE(forgotten->IsDone());

    // The server stays silent, so running out of patience is the one thing that can end this
    // request.
    WebRequest::SetPatience(1);
    EXPECT_TRUE(Fetch(server.Address("/never"))->Failed());
}

TEST_F(Services, LinksReachTheOpenerAsOneArgument) {
    std::vector<std::vector<std::string>> started;
    // Collects the commands instead of starting them.
    Desktop::SetStand(Desktop::Stand{{}, [&](const std::vector<std::string>& command) { started.push_back(command); }});
    // Quotes, a dollar and backticks would mean something to a shell. The link has to arrive as
    // one argument, letter by letter.
    const std::string link = "https://example.org/?a='\"$(touch x)&b=`id`;";
    Desktop::OpenLink(link);
    // Capital letters in the scheme make no difference. An empty link, as in the next call, starts
    // nothing and is not worth a warning either.
    Desktop::OpenLink("MAILTO:somebody@example.org");
    Desktop::OpenLink("");
    EXPECT_THAT(Logged(), ElementsAre());
    for (const char* refused : {"file:///etc/passwd", "javascript:x", "/bin/sh", "-version"})
        Desktop::OpenLink(refused);
    EXPECT_THAT(started,
                ElementsAre(ElementsAre("xdg-open", link), ElementsAre("xdg-open", "MAILTO:somebody@example.org")));
    EXPECT_EQ(Logged(LogLevel::Warning).size(), 4u);
}

TEST_F(Services, ProgramsGetTheirArgumentsUntouched) {
    const std::atomic<bool> never = false;
    // The format is used once for each argument, so the three bars show that three arguments
    // arrived, with neither $HOME nor the quotes interpreted.
    EXPECT_EQ(Programs::OutputOf({"printf", "%s|", "a b", "$HOME", "'\"`"}, never), "a b|$HOME|'\"`|");
    // No output is told if the program ends with an error or cannot be started.
    EXPECT_EQ(Programs::OutputOf({"false"}, never), std::nullopt);
    EXPECT_EQ(Programs::OutputOf({"no-such-program"}, never), std::nullopt);
    EXPECT_FALSE(Programs::Start({"no-such-program"}));
    EXPECT_FALSE(Programs::Start({}));
    // Is true from the start, so the call comes back without waiting for the minute to pass.
    const std::atomic<bool> stopped = true;
    EXPECT_EQ(Programs::OutputOf({"sleep", "60"}, stopped), std::nullopt);
}

TEST_F(Services, DialogsAlwaysAnswerInALaterFrame) {
    const Path chosen = DataFolder() / "chosen.png";
    // The title decides the answer: "Cancel" is a dialog closed without a choice, any other title
    // gives the chosen path.
    Desktop::SetStand(Desktop::Stand{
        [&](std::string_view title) { return title == "Cancel" ? std::nullopt : std::optional(chosen); }, {}});
    std::vector<std::string> answers;
    const auto note = [&](std::optional<Path> path) { answers.push_back(path ? path->filename().string() : "none"); };
    auto owner = std::make_unique<Object>();
    // Its owner is gone before the next frame, so this one is not heard. The other three answer in
    // the order in which they were asked.
    Desktop::PickPicture(owner.get(), "Pick", "Pictures", note);
    Desktop::PickPicture(nullptr, "Another", "Pictures", note);
    Desktop::ChooseFolder(nullptr, "Cancel", note);
    Desktop::SharePicture(nullptr, "Share", Bytes{1, 2},
                          [&](const OptionalText& failure) { answers.push_back(failure.value_or("saved")); });
    EXPECT_TRUE(Desktop::IsPickingPicture());
    EXPECT_THAT(answers, ElementsAre());
    owner.reset();
    Step();
    EXPECT_FALSE(Desktop::IsPickingPicture());
    EXPECT_THAT(answers, ElementsAre("chosen.png", "none", "saved"));
    // Sharing wrote its bytes to the path that the dialog gave.
    EXPECT_EQ(Files::ReadBytes(chosen), (Bytes{1, 2}));

    Desktop::SetStand({});
    answers.clear();
    // Copied into a string, since the pointer from getenv need not survive the setenv that
    // follows.
    const std::string path = getenv("PATH");
    setenv("PATH", "/nowhere", 1);
    Desktop::OpenFile(nullptr, "Open", {}, note);
    setenv("PATH", path.c_str(), 1);
    Step();
    EXPECT_THAT(answers, ElementsAre("none"));
    EXPECT_THAT(Logged(LogLevel::Error), ElementsAre(HasSubstr("install")));
}

TEST_F(Services, ALostDialogGivesWayToTheNext) {
    const std::string path = getenv("PATH");
    // The PATH holds the test's folder alone, so the script below is what gets found.
    setenv("PATH", DataFolder().c_str(), 1);
    const Path program = DataFolder() / "zenity";
    // A title with "Lost" in it hangs for a minute, others answer at once. exec puts sleep in the
    // place of the shell, so that ending the process ends the sleep too; its full path is needed
    // because the PATH does not lead there.
    Files::Write(program, "#!/bin/sh\ncase \"$*\" in *Lost*) exec /bin/sleep 60;; esac\necho /chosen.png\n");
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    std::vector<std::string> answers;
    for (const std::string title : {"Lost", "Next"})
        Desktop::PickPicture(nullptr, title, "Pictures", [&](std::optional<Path> picked) {
            answers.push_back(picked ? picked->string() : "none");
        });
    // The PATH is put back after this, when both programs have been found and have ended.
    Background::FinishAll();
    setenv("PATH", path.c_str(), 1);
    // The second dialog ends the first, which answers "none". Which of the two is heard first is
    // left open.
    EXPECT_THAT(answers, testing::UnorderedElementsAre("none", "/chosen.png"));
    EXPECT_FALSE(Desktop::IsPickingPicture());
}

TEST_F(Services, SoundsPlay) {
    // Shared by all tests, and put back at the end.
    const std::vector<Path> folders = Resources::Folders();
    Resources::SetFolders({DataFolder()});
    // Silence that lasts on a busy machine, too.
    constexpr std::uint32_t seconds = 60;
    ByteWriter wave;
    const auto tag = [&](std::string_view name) {
        wave.AddBytes({reinterpret_cast<const std::uint8_t*>(name.data()), name.size()});
    };
    // Two bytes for each of 44100 samples a second, thus 5292000 bytes for the minute.
    constexpr std::uint32_t size = 44100 * 2 * seconds;
    // A wave file with one channel of 16 bits. The type of each number sets its width in the file,
    // so the casts matter. The length after RIFF counts what follows it: 36 bytes of header and
    // then the samples.
    tag("RIFF"), wave.Add(36 + size), tag("WAVEfmt "), wave.Add(16u), wave.Add(std::uint16_t{1}),
        wave.Add(std::uint16_t{1});
    wave.Add(44100u), wave.Add(44100u * 2), wave.Add(std::uint16_t{2}), wave.Add(std::uint16_t{16}), tag("data"),
        wave.Add(size);
    wave.AddBytes(Bytes(size));
    Files::Write(DataFolder() / "silence.wav", wave.Written());
    Files::Write(DataFolder() / "noise.wav", "no sound at all");

    const auto silence = Resources::Load<Sound>("silence");
    ASSERT_TRUE(silence);
    EXPECT_NEAR(silence->Seconds(), seconds, 0.01);
    // A file that is no sound gives null and does not throw.
    EXPECT_EQ(Resources::Load<Sound>("noise"), nullptr);
    SoundPlayer player;
    player.Play();
    // Without a sound, playing does nothing; taking the sound away, as below, stops it.
    EXPECT_FALSE(player.IsPlaying());
    player.SetSound(silence);
    player.Play();
    EXPECT_TRUE(player.IsPlaying());
    player.SetSound(nullptr);
    EXPECT_FALSE(player.IsPlaying());
    Resources::SetFolders(folders);
}

TEST_F(Services, SettingsAreOnDiskAtTheEndOfTheFrame) {
    Settings::SetInt("Count", 3);
    Step();
    // Nobody asked for saving: the end of the frame did it.
    EXPECT_THAT(Files::ReadText(DataFolder() / "settings.json"), HasSubstr("\"Count\": 3"));
}

TEST_F(Services, ReportsStayInALocalFile) {
    Reports::Usage("Opened", {{"Panel", "a \"b\""}});
    Reports::Usage("Closed", {});
    // Written at once, without a frame in between, one JSON object to a line and with quotes
    // escaped.
    EXPECT_EQ(Files::ReadText(DataFolder() / "usage-events.jsonl"),
              "{\"event\":\"Opened\",\"Panel\":\"a \\\"b\\\"\"}\n{\"event\":\"Closed\"}\n");
}

namespace {

struct Leaf {
    int size = 3;
    // Can point back to its own leaf, which the test uses to make a circle.
    std::shared_ptr<Leaf> next;
};
BOOST_DESCRIBE_STRUCT(Leaf, (), (size, next))

class Tree {
public:
    std::vector<int> Numbers() const { return {7, 8}; }
    const std::shared_ptr<Leaf>& First() const { return _leaf; }
    // Counted in the (#3) of the dump below, but without a line of its own there: a getter that
    // throws is passed over. The private _leaf is neither counted nor shown.
    std::string Broken() const { throw std::runtime_error("no text"); }

private:
    std::shared_ptr<Leaf> _leaf = std::make_shared<Leaf>();
    BOOST_DESCRIBE_CLASS(Tree, (), (Numbers, First, Broken), (), (_leaf))
};

}  // namespace

TEST_F(Services, DumpsShowWhatObjectsTell) {
    EXPECT_EQ(Dump(true), "System.Boolean(True)\n");
    EXPECT_EQ(Dump(OptionalText()), "null\n");
    // Bytes are written in hexadecimal: 1 is 01 and 171 is AB.
    EXPECT_EQ(Dump(Bytes{1, 171}), "System.Byte[](#2) 0x01-AB\n");
    const Tree tree;
    EXPECT_EQ(Dump(tree),
              "Tree(#3) {\n"
              "|    Numbers => System.Int32[](#2) {\n"
              "|   |    0 => System.Int32(7)\n"
              "|   |    1 => System.Int32(8)\n"
              "|   }\n"
              "|    First => Leaf(#2) {\n"
              "|   |    size => System.Int32(3)\n"
              "|   |    next => null\n"
              "|   }\n\n"
              "}\n\n");
    tree.First()->next = tree.First();
    // An object met again inside itself is cut short, or the dump would have no end.
    EXPECT_THAT(Dump(tree), HasSubstr("next => Leaf(...)"));
    // Opens the circle again, or the leaf would hold itself and not be freed.
    tree.First()->next = nullptr;
}
