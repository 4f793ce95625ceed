// What lists, search results and labels can show alike: rows of the content database and structures of the body. Beside
// it, what the content asks of the body, which is built on top of it: ModelObject and BodyModel implement that.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "common/BodySystems.h"

namespace atlas {

class AbstractObjectContent;
class IBodyModel;

class IBaseContentUnit {
public:
    virtual ~IBaseContentUnit() = default;
    virtual std::string ModelObjectId() const = 0;
    virtual std::string GetId() const = 0;
    virtual std::string GetLatin() const = 0;
    virtual std::string DecoratedLatin() const = 0;
    virtual std::string GetName() const = 0;
    virtual std::string DecoratedName() const = 0;
    // By which it is found, too, but never called: everyday and older names.
    virtual std::string OtherNames() const { return ""; }
    // What tells the unit from others of the same name; mostly nothing.
    virtual std::string GetSearchDescription(const IBodyModel&) const { return ""; }
};

class IBodySystemMember {
public:
    virtual ~IBodySystemMember() = default;
    virtual BodySystemsType GetBodySystem() const = 0;
};

// A structure of the body. Its id is that of its scene node, with the mark of a mirrored copy.
class IModelObject : public IBaseContentUnit, public IBodySystemMember {
public:
    virtual BodyObjectType GetBodyObjectType() const = 0;
    // The body system below which the object hangs; Unknown when there is none, as for a body system itself.
    virtual BodySystemsType GetParentSystemType() const = 0;
};

class IBodyModel {
public:
    virtual ~IBodyModel() = default;
    // None when the scene has no such object.
    virtual std::shared_ptr<IModelObject> FindModelObject(std::string_view objectId) const = 0;
    // Among the openings of the bones, whose system is loaded when it is missing.
    virtual std::shared_ptr<IModelObject> FindForamen(std::string_view objectId) const = 0;
};

// Whether a row is shown for the sex that the body has now. Set by the body's sex filter; without it every row is.
class SexVisibility {
public:
    using Filter = std::function<bool(const AbstractObjectContent&)>;
    static void SetFilter(Filter filter);
    static bool IsVisible(const AbstractObjectContent& content);
};

}  // namespace atlas
