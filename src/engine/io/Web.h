// Web requests over http and https, certificates checked.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Async.h"
#include "engine/base/OrderedMap.h"
#include "engine/io/Files.h"
#include "engine/scene/Object.h"

namespace engine {

class WebRequest : public AsyncOperation {
public:
    // Ends with its owner: nothing is delivered afterwards.
    static std::shared_ptr<WebRequest> Get(std::string_view address, const Object* owner);
    static std::shared_ptr<WebRequest> GetBlocking(std::string_view address);

    // Error() is also set for a status of 400 and up; the body is there all the same.
    const Bytes& Body() const { return _body; }
    std::string BodyText() const { return {_body.begin(), _body.end()}; }
    // In order of arrival, of the last answer after redirects. "STATUS" holds the status line, always three fields.
    // None when nothing came back.
    const std::optional<OrderedMap<std::string, std::string>>& Headers() const { return _headers; }

    // For tests: answers requests in place of the network.
    struct Answer {
        std::string error;
        std::optional<OrderedMap<std::string, std::string>> headers;
        Bytes body;
    };
    static void AnswerWith(std::function<Answer(std::string_view address)> answer);

private:
    Bytes _body;
    std::optional<OrderedMap<std::string, std::string>> _headers;
};

}  // namespace engine
