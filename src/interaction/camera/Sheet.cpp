#include "interaction/camera/Sheet.h"

#include "body/looks/PassingView.h"
#include "common/GlobalState.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScenePose.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

namespace {

constexpr float Seconds = 0.4f;

// Planned once for each size of the page, and not again for what the user does meanwhile: it would fight his hand.
struct Plan {
    Rect room;
    SheetPlace place;
};

struct Page {
    int id;
    ModelObjectList objects{};
    std::vector<Plan> plans{};
};

struct OnScreen {
    std::vector<Page> pages;  // the newest is the last
    int lastId = 0;
    Vector2 lensShift{0};
    SheetPlace now, goal;
    float passed = 0, left = 0;  // seconds; the share of the whole way
    float shareLeft = 1;
    int flat = 0;
    bool wasFlat = false;  // in the last frame
    std::function<int(const SheetPlace&)> labelsOutOfSight;
};
OnScreen& TheSheet() { return engine::Single<OnScreen>::Instance(); }

void ShiftLens() {
    engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return;
    const auto [scale, way] = Sheet::Place();
    const float halfHeight = std::tan(glm::radians(camera->FieldOfView()) / 2) / scale;
    camera->SetLens({TheSheet().lensShift - way * halfHeight, 1 / scale});
}

SheetPlace MovedBy(Vector2 pixels, float scale = 1) { return {scale, pixels * 2.0f / engine::Device::ScreenSize().y}; }

// The page of a phone covers half of the screen and more, so all that it speaks of shrinks into the rest.
SheetPlace WhollyWithin(const Rect& room, const Rect& seen) {
    constexpr float Smallest = 0.3f;
    const Vector2 middle = engine::Device::ScreenSize() / 2.0f, shares = room.Size() / seen.Size();
    const float scale = std::clamp(std::min(shares.x, shares.y), Smallest, 1.0f);
    const Vector2 place = middle + scale * (seen.Center() - middle),
                  reach = glm::max((room.Size() - scale * seen.Size()) / 2.0f, 0.0f);
    const float across = std::clamp(place.x, room.Center().x - reach.x, room.Center().x + reach.x);
    return MovedBy(Vector2(across, room.Center().y) - place, scale);
}

// From there as little further to the left as shows the most labels. By whole steps, so that it lies still while one
// reads about their structures in turn.
SheetPlace WithMostLabels(Vector2 way, float farthest) {
    constexpr float Step = 0.0125f;  // of the screen
    const auto& outOfSight = TheSheet().labelsOutOfSight;
    SheetPlace best = MovedBy(way);
    int fewest = outOfSight ? outOfSight(best) : 0;
    const float step = Step * engine::Device::ScreenSize().x;
    for (float left = step * (std::floor(-way.x / step) + 1); fewest > 0 && left < farthest + step; left += step) {
        const SheetPlace place = MovedBy({-std::min(left, farthest), way.y});
        const int count = outOfSight(place);
        if (count < fewest) best = place, fewest = count;
    }
    return best;
}

// Any other panel lets as little as possible change: the picture slides aside, and that only when much is covered, or
// when labels come to light by it.
SheetPlace SlidOutOfCover(const Rect& room, const Rect& seen) {
    constexpr float Much = 0.25f, Air = 0.05f;  // of it, and of the screen
    constexpr float Rim = 0.125f;               // nothing fills its box
    const Vector2 screen = engine::Device::ScreenSize(), covered(seen.Max().x - room.Max().x, room.y - seen.y),
                  spare(seen.x - room.x, room.Max().y - seen.Max().y);
    const bool isMuch[] = {covered.x > Much * seen.width, covered.y > Much * seen.height};
    const Vector2 way = glm::max(glm::min(covered + Air * screen, spare), 0.0f);
    return WithMostLabels({isMuch[0] ? -way.x : 0, isMuch[1] ? way.y : 0}, spare.x + Rim * seen.width);
}

Rect Shared(const Rect& one, const Rect& other) {
    const Vector2 low = glm::max(one.Min(), other.Min()), high = glm::min(one.Max(), other.Max());
    return Rect::FromCorners(low, glm::max(low, high));
}

// In an isolation and in a chapter, all that was brought before the camera stays in sight.
SheetPlace PlaceBeside(const Rect& room, const ModelObjectList& objects) {
    const Rect withoutPage = ObjectZoomer::Room(PagesOnScreen::Pass);
    const bool isPageOfPhone = GlobalState::IsPhone() && room != withoutPage, isPassing = PassingScene::Current() != 0;
    if (isPassing) return isPageOfPhone ? WhollyWithin(room, withoutPage) : SheetPlace();
    const std::optional<Rect> place = Sheet::PlaceOf(objects);
    if (!place) return {};
    if (!isPageOfPhone) return SlidOutOfCover(room, *place);
    const Rect seen = Shared(*place, withoutPage);
    return WhollyWithin(room, seen.width > 0 && seen.height > 0 ? seen : *place);
}

SheetPlace PlaceFor(Page& page) {
    const Rect room = ObjectZoomer::Room(PagesOnScreen::Count);
    const auto known = std::ranges::find(page.plans, room, &Plan::room);
    if (known != page.plans.end()) return known->place;
    const SheetPlace place = PlaceBeside(room, page.objects);
    page.plans.push_back({room, place});
    return place;
}

}  // namespace

// --- pages ---

void WayForPage::Make(ModelObjectList objects) {
    End();
    OnScreen& sheet = TheSheet();
    sheet.pages.push_back({_id = ++sheet.lastId, std::move(objects)});
}

void WayForPage::End() {
    const int id = std::exchange(_id, 0);
    if (id != 0 && engine::Single<OnScreen>::Exists())
        std::erase_if(TheSheet().pages, [id](const Page& page) { return page.id == id; });
}

// --- the sheet ---

Vector2 Sheet::LensShift() { return TheSheet().lensShift; }

void Sheet::SetLensShift(Vector2 shift) {
    TheSheet().lensShift = shift;
    ShiftLens();
}

SheetPlace Sheet::Place() { return Flat::IsThere() ? SheetPlace() : TheSheet().now; }

SheetPlace Sheet::Goal() {
    std::vector<Page>& pages = TheSheet().pages;
    return Flat::IsThere() || pages.empty() || !GlobalState::MainCamera() ? SheetPlace() : PlaceFor(pages.back());
}

void Sheet::Step() {
    OnScreen& sheet = TheSheet();
    const SheetPlace goal = Goal();
    if (sheet.goal != goal) sheet.goal = goal, sheet.passed = 0, sheet.left = 1;
    const bool isAtOnce = std::exchange(sheet.wasFlat, Flat::IsThere()) || Flat::IsThere();
    const bool rests = sheet.left == 0;
    sheet.passed += engine::Clock::FrameTime();
    const float share = isAtOnce ? 1 : std::min(sheet.passed / Seconds, 1.0f), left = (1 - share) * (1 - share);
    sheet.shareLeft = rests ? 1 : left / std::exchange(sheet.left, left);
    if (rests) return;
    sheet.now = {glm::mix(goal.scale, sheet.now.scale, sheet.shareLeft),
                 glm::mix(goal.way, sheet.now.way, sheet.shareLeft)};
    if (left == 0) sheet.now = goal;
    ShiftLens();
}

float Sheet::ShareLeft() { return TheSheet().shareLeft; }

bool Sheet::IsMoving() { return TheSheet().left > 0 || TheSheet().goal != Goal(); }

void Sheet::SetLabelsOutOfSight(std::function<int(const SheetPlace&)> count) {
    TheSheet().labelsOutOfSight = std::move(count);
}

void Sheet::PlanAnew() {
    for (Page& page : TheSheet().pages) page.plans.clear();
}

std::optional<Rect> Sheet::PlaceOf(const ModelObjectList& objects) {
    const SceneSetup present = PresentPose();
    const Flat flat;
    Take(GoalPose());
    const auto place = ObjectZoomer::PlaceInPicture(objects.empty() ? ObjectZoomer::WhollyInPicture() : objects);
    Take(present);
    return place;
}

void Sheet::Clear() {
    OnScreen& sheet = TheSheet();
    sheet.pages.clear();
    sheet.now = sheet.goal = {};
    sheet.left = 0;
    ShiftLens();
}

// --- flat ---

Sheet::Flat::Flat() {
    ++TheSheet().flat;
    ShiftLens();
}

Sheet::Flat::~Flat() {
    if (!engine::Single<OnScreen>::Exists() || --TheSheet().flat > 0) return;
    ShiftLens();
}

bool Sheet::Flat::IsThere() { return TheSheet().flat > 0; }

}  // namespace atlas
