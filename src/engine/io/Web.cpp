/*
 * Fetches addresses with libcurl, on a background worker (Get) or on the calling thread
 * (GetBlocking). Fetch runs one transfer, whose callbacks gather headers and body in a Transfer,
 * and returns an Answer. Take moves that into the request and finishes it; for Get this happens in
 * the delivery that the worker hands back. An answer function set for tests replaces Fetch in both
 * ways.
 */
#include "engine/io/Web.h"

#include <curl/curl.h>

#include "engine/app/Application.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

using Answer = WebRequest::Answer;
using Headers = OrderedMap<std::string, std::string>;

int patience = 30;
std::function<Answer(std::string_view)> answerForTests;

// Puts the test function and the patience back at shutdown, so that neither carries over into what
// runs afterwards.
const PhaseHook endOfTests(FramePhase::Shutdown, [] {
    answerForTests = nullptr;
    patience = 30;
});

constexpr std::pair<int, std::string_view> reasons[] = {
    {200, "OK"},
    {201, "Created"},
    {204, "No Content"},
    {301, "Moved Permanently"},
    {302, "Found"},
    {304, "Not Modified"},
    {400, "Bad Request"},
    {401, "Unauthorized"},
    {403, "Forbidden"},
    {404, "Not Found"},
    {408, "Request Timeout"},
    {410, "Gone"},
    {429, "Too Many Requests"},
    {500, "Internal Server Error"},
    {502, "Bad Gateway"},
    {503, "Service Unavailable"},
    {504, "Gateway Timeout"},
};

std::string_view ReasonFor(std::string_view status) {
    // A status that is no number counts as 0, which is not in the table, and so gives "Status".
    const int code = ParseInt(status).value_or(0);
    for (const auto& [number, reason] : reasons)
        if (number == code) return reason;
    return "Status";
}

// Newer protocols leave the reason out; "HTTP/2 200" becomes "HTTP/2 200 OK".
std::string WholeStatusLine(const std::string& line) {
    const std::vector<std::string> fields = Split(line, " ", false);
    // An unlisted code still gets a third field: "HTTP/2 299" becomes "HTTP/2 299 Status".
    return fields.size() == 2 ? line + " " + std::string(ReasonFor(fields[1])) : line;
}

// One running transfer.
struct Transfer {
    Answer answer;
    const std::atomic<bool>& stop;

    void TakeHeader(const std::string& line) {
        if (line.starts_with("HTTP/")) {
            // The answer after a redirect begins anew.
            answer.headers.emplace();
            (*answer.headers)["STATUS"] = WholeStatusLine(line);
            return;
        }
        const std::size_t colon = line.find(':');
        // Passes over the blank line that ends the headers, and whatever comes before a status
        // line.
        if (colon == line.npos || !answer.headers) return;
        std::string& value = (*answer.headers)[line.substr(0, colon)];
        // A header that comes repeatedly is joined in order: "a" and then "b" give "a, b".
        value += (value.empty() ? "" : ", ") + Trim(line.substr(colon + 1));
    }
};

// libcurl calls this for each piece of the body. Returning any other number than it was given
// would abort the transfer.
std::size_t OnBody(const char* data, std::size_t, std::size_t size, Transfer* transfer) {
    transfer->answer.body.insert(transfer->answer.body.end(), data, data + size);
    return size;
}

std::size_t OnHeader(const char* data, std::size_t, std::size_t size, Transfer* transfer) {
    transfer->TakeHeader(Trim(std::string_view(data, size)));
    return size;
}

// A result other than 0 makes libcurl give up, so Fetch returns with an error soon after stop is
// set.
int OnProgress(Transfer* transfer, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return transfer->stop ? 1 : 0; }

// The seconds limit connecting, and later each stretch with less than one byte a second; a slow
// but steady transfer may take longer in all.
Answer Fetch(const std::string& address, int seconds, const std::atomic<bool>& stop) {
    // This and the error buffer are declared before the handle, which holds pointers to both and
    // so must be cleaned up first.
    Transfer transfer{{}, stop};
    char reason[CURL_ERROR_SIZE] = "";
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), &curl_easy_cleanup);
    if (!curl) return {.error = "no connection can be made"};
    // curl_easy_setopt takes variable arguments and converts nothing, so numbers must be passed as
    // long: 1L, not 1.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    set(CURLOPT_URL, address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_ERRORBUFFER, reason);
    set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(seconds));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(seconds));
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    set(CURLOPT_XFERINFODATA, &transfer);
    const CURLcode result = curl_easy_perform(curl.get());
    // Half an answer would look like a whole one to whoever reads its status.
    if (result != CURLE_OK) return {.error = *reason ? reason : curl_easy_strerror(result)};
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    // A 404 gives the error "404 Not Found", while headers and body are kept.
    if (status >= 400) transfer.answer.error = ToText(status) + " " + std::string(ReasonFor(ToText(status)));
    return std::move(transfer.answer);
}

}  // namespace

std::shared_ptr<WebRequest> WebRequest::Get(std::string_view address, const Object* owner) {
    // The static makes this run once, before the first worker is started.
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    static_cast<void>(isReady);
    const std::shared_ptr<WebRequest> request(new WebRequest(owner));
    if (answerForTests) {
        // Shared because the delivery must be copyable to fit a std::function; the answer itself
        // is moved out.
        auto answer = std::make_shared<Answer>(answerForTests(address));
        Background::DeliverNext([request, answer] { request->Take(std::move(*answer)); });
        return request;
    }
    // The question keeps the request, whose owner belongs to the main thread, until the worker is done.
    Background::Run(
        [request, address = std::string(address),
         seconds = patience](const Background::Unwanted& unwanted) -> Background::Delivery {
            auto answer = std::make_shared<Answer>(Fetch(address, seconds, unwanted));
            return [request, answer] { request->Take(std::move(*answer)); };
        },
        [request] { return request->IsWanted(); });
    return request;
}

std::shared_ptr<WebRequest> WebRequest::GetBlocking(std::string_view address) {
    const std::shared_ptr<WebRequest> request(new WebRequest(nullptr));
    const std::atomic<bool> never = false;
    // The request is already finished when it is returned.
    request->Take(answerForTests ? answerForTests(address) : Fetch(std::string(address), patience, never));
    return request;
}

void WebRequest::SetPatience(int seconds) { patience = seconds; }

void WebRequest::AnswerWith(std::function<Answer(std::string_view)> answer) { answerForTests = std::move(answer); }

// An empty holder means that there is no owner, and then only quitting ends the request.
bool WebRequest::IsWanted() const { return !Application::IsQuitting() && (!_owner.Get() || _owner.Alive()); }

void WebRequest::Take(Answer answer) {
    // With the owner gone, Finish is not called either, so the request stays unfinished.
    if (_owner.Get() && !_owner.Alive()) return;
    _body = std::move(answer.body);
    _headers = std::move(answer.headers);
    // Comes last, so that whoever reacts to the end finds body and headers in place.
    Finish(std::move(answer.error));
}

}  // namespace engine
