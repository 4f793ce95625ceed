// The cells of the body systems: each lays out the descriptions of its own content.
#pragma once

#include "content/rows/ObjectContents.h"
#include "pages/rows/LearningCell.h"

namespace atlas {

// For the systems whose structures may have coloured parts. This class itself serves any of them.
class LearningSystemCell : public LearningCell {
public:
    std::string GetDescription(const AbstractObjectContent* objectContent, std::string_view descriptionFormat,
                               std::string_view dashParagraphFormat, bool useFulltext) const override;
    void RenderType5(LearningCellDesign& design, LearningCellModel& cellModel) override;
    void RenderObject(LearningCellDesign& design, LearningCellModel& cellModel) override;

protected:
    virtual bool IsOwn(const AbstractObjectContent* content) const { return dynamic_cast<const PartContent*>(content); }

private:
    std::string _type5NoLatin = "{0}";
    std::string _dashedDescription = "<indent=20px>{0}</indent>";
    std::string _noDashedDescription = "{0}";

    BOOST_DESCRIBE_CLASS(LearningSystemCell, (LearningCell), (), (),
                         (_type5NoLatin, _dashedDescription, _noDashedDescription))
};

#define SYSTEM_CELL(Cell, Content)                                        \
    class Cell : public LearningSystemCell {                              \
        bool IsOwn(const AbstractObjectContent* content) const override { \
            return dynamic_cast<const Content*>(content);                 \
        }                                                                 \
        BOOST_DESCRIBE_CLASS(Cell, (LearningSystemCell), (), (), ())      \
    }

SYSTEM_CELL(LearningArterialCell, ArterialObjectContent);
SYSTEM_CELL(LearningCNSCell, CNSObjectContent);
SYSTEM_CELL(LearningDigestiveCell, DigestiveObjectContent);
SYSTEM_CELL(LearningEndocrynCell, EndocrynObjectContent);
SYSTEM_CELL(LearningGeneralCell, GeneralAnatomyObjectContent);
SYSTEM_CELL(LearningNervousCell, NervousObjectContent);
SYSTEM_CELL(LearningRespiratoryCell, RespiratoryObjectContent);
SYSTEM_CELL(LearningVenousCell, VenousObjectContent);

#undef SYSTEM_CELL

// Its descriptions end in an empty line.
class LearningUrogenitalCell : public LearningSystemCell {
public:
    std::string GetDescription(const AbstractObjectContent* objectContent, std::string_view descriptionFormat,
                               std::string_view dashParagraphFormat, bool useFulltext) const override;

private:
    bool IsOwn(const AbstractObjectContent* content) const override {
        return dynamic_cast<const UrogenitalObjectContent*>(content);
    }

    BOOST_DESCRIBE_CLASS(LearningUrogenitalCell, (LearningSystemCell), (), (), ())
};

// Lists origin, insertion, function and innervation. The template's description format places label and text, and may
// have all texts begin beside the widest label ({3}).
class LearningMuscleCell : public LearningCell {
public:
    std::string GetDescription(const AbstractObjectContent* objectContent, std::string_view descriptionFormat,
                               std::string_view dashParagraphFormat, bool useFulltext) const override;

private:
    int ColumnOfTexts(std::string_view descriptionFormat, bool useFulltext) const;

    mutable std::string _measuredLabels;
    mutable int _column = 0;
    std::string _muscularDashedDescription = "<indent=20px>{0}</indent>";
    std::string _muscularNoDashedDescription = "{0}";

    BOOST_DESCRIBE_CLASS(LearningMuscleCell, (LearningCell), (), (),
                         (_muscularDashedDescription, _muscularNoDashedDescription))
};

// For rows of the bones' table. Its headline must not stretch with the heading, which takes the headline's height.
class LearningSkeletalCell : public LearningCell {
public:
    void RenderObject(LearningCellDesign& design, LearningCellModel& cellModel) override;

    BOOST_DESCRIBE_CLASS(LearningSkeletalCell, (LearningCell), (), (), ())
};

// A line that takes room and shows nothing.
inline constexpr std::string_view InvisibleLine = "\n<color=#00000000>a</color>";

}  // namespace atlas
