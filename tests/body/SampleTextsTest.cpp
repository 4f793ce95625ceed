// What a tap on the sample body tells, whichever structure is under the finger. Needs the sample atlas.
#include <gmock/gmock.h>

#include "SampleBody.h"
#include "content/rows/AbstractObjectContent.h"

using namespace atlas;
using testing::AllOf;
using testing::ContainsRegex;
using testing::Not;

// Those of both sexes and the mirrored copies, too.
TEST_F(SampleBody, EveryStructureHasANameOfItsOwnAndAText) {
    const auto isName = AllOf(Not(""), Not(ContainsRegex("_|[(][xX][)]")));  // and no id that stands in for one
    std::map<std::string, std::string> named;
    for (const auto& [id, object] : Body().ModelObjects) {
        if (!object->IsFinalBodyObject()) continue;
        SCOPED_TRACE(id);
        const std::string name = engine::EnumName(object->GetParentSystemType()) + ": " + object->DecoratedName();
        EXPECT_THAT(object->DecoratedName(), isName);
        EXPECT_TRUE(named.try_emplace(name, id).second) << named[name] << " has this name, too: " << name;
        if (object->GetParentSystemType() == BodySystemsType::Regions) continue;  // a tap locks the view to it
        const AbstractObjectContent& texts = *object->Texts();
        EXPECT_THAT(object->DecoratedLatinWithPosition(), isName);
        EXPECT_THAT(texts.EnglishDescription(), AllOf(Not(""), Not(testing::HasSubstr("Does not exist"))));
    }
    EXPECT_GT(named.size(), 1000u);
}
