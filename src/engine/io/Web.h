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
    // Ends with its owner: nothing is delivered afterwards. Without an owner it ends with the program.
    static std::shared_ptr<WebRequest> Get(std::string_view address, const Object* owner);
    static std::shared_ptr<WebRequest> GetBlocking(std::string_view address);
    // A request that stands still for so long fails; 30 seconds unless set.
    static void SetPatience(int seconds);

    // Error() is also set for a status of 400 and up; the body is there all the same.
    const Bytes& Body() const { return _body; }
    std::string BodyText() const { return {_body.begin(), _body.end()}; }
    // In order of arrival, of the last answer after redirects. "STATUS" holds the status line, always three fields.
    // None when nothing came back, or not all.
    const std::optional<OrderedMap<std::string, std::string>>& Headers() const { return _headers; }

    // For tests: answers requests in place of the network.
    struct Answer {
        std::string error;
        std::optional<OrderedMap<std::string, std::string>> headers;
        Bytes body;
    };
    static void AnswerWith(std::function<Answer(std::string_view address)> answer);

private:
    explicit WebRequest(const Object* owner) : _owner(owner ? owner->GetLife() : LifeHolder()) {}
    bool IsWanted() const;
    void Take(Answer answer);

    LifeHolder _owner;
    Bytes _body;
    std::optional<OrderedMap<std::string, std::string>> _headers;
};

}  // namespace engine
