// Two ways of telling what the user does: named usage events with a few values, and one operation for each tracked
// action, forwarded to every tracking service.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace atlas {

using UsageValues = engine::OrderedMap<std::string, std::string>;

// Adds the run's "Session" and the "Timestamp", and appends the event to a local file in the data folder.
void SendAnalyticsEvent(std::string_view name, UsageValues values = {});

// A back end that hears about tracked actions.
class ITrackingService {
public:
    virtual ~ITrackingService() = default;
    virtual void AppStart() = 0;
    virtual void BookmarksPanel(bool isOpening) = 0;
    virtual void StylesPanel(bool isOpening) = 0;
    virtual void LearningPanel(bool isOpening) = 0;
    virtual void ToolsPanel(bool isOpening) = 0;
    virtual void ToolLabels(bool isOpening) = 0;
    virtual void ToolPins(bool isOpening) = 0;
    virtual void ToolPaint(bool isOpening) = 0;
    virtual void ToolPaint3D(bool isOpening) = 0;
    virtual void ToolImage(bool isOpening) = 0;
    virtual void OnSelectionIsolate(bool isIsolating) = 0;
    virtual void OnSelectionHide() = 0;
    virtual void OnSelectionHideAllOthers() = 0;
    virtual void OnSelectionFade(bool isFading) = 0;
    virtual void OnSelectionFadeOthers() = 0;
    virtual void OnSelectionBrief() = 0;
    virtual void OnSelectionParts() = 0;
    virtual void OnSelectionSwitchType() = 0;
    virtual void BookmarkCreateNew() = 0;
    virtual void DoUndo() = 0;
    virtual void DoReset() = 0;
    virtual void DoHistory() = 0;
    virtual void DoMultipleSelection() = 0;
    virtual void SearchPanel(bool isOpening) = 0;
    virtual void Selected(std::string_view modelObjectId) = 0;
};

// Hears everything and does nothing; the base of services that want some of it.
class DefaultTracking : public ITrackingService {
public:
    void AppStart() override {}
    void BookmarksPanel(bool) override {}
    void StylesPanel(bool) override {}
    void LearningPanel(bool) override {}
    void ToolsPanel(bool) override {}
    void ToolLabels(bool) override {}
    void ToolPins(bool) override {}
    void ToolPaint(bool) override {}
    void ToolPaint3D(bool) override {}
    void ToolImage(bool) override {}
    void OnSelectionIsolate(bool) override {}
    void OnSelectionHide() override {}
    void OnSelectionHideAllOthers() override {}
    void OnSelectionFade(bool) override {}
    void OnSelectionFadeOthers() override {}
    void OnSelectionBrief() override {}
    void OnSelectionParts() override {}
    void OnSelectionSwitchType() override {}
    void BookmarkCreateNew() override {}
    void DoUndo() override {}
    void DoReset() override {}
    void DoHistory() override {}
    void DoMultipleSelection() override {}
    void SearchPanel(bool) override {}
    void Selected(std::string_view) override {}
};

// `Tracking::Instance().Send(&ITrackingService::ToolPins, true)` reaches every service, in order.
class Tracking {
public:
    static Tracking& Instance();
    Tracking() : _services{std::make_shared<DefaultTracking>()} {}

    void Add(std::shared_ptr<ITrackingService> service) { _services.push_back(std::move(service)); }

    template <class... Parameters, class... Arguments>
    void Send(void (ITrackingService::*operation)(Parameters...), const Arguments&... arguments) {
        for (const auto& service : _services) (service.get()->*operation)(arguments...);
    }

private:
    std::vector<std::shared_ptr<ITrackingService>> _services;
};

}  // namespace atlas
