// Caret, selection and the line under composed text, over the label of an input field.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

class FieldMarks final : public Graphic {
public:
    struct Mark {
        engine::Rect box;  // in the node's local space
        Color color;
        bool operator==(const Mark&) const = default;
    };
    void SetMarks(std::vector<Mark> marks);
    void Draw(const Paint& paint) override;

    BOOST_DESCRIBE_CLASS(FieldMarks, (Graphic), (), (), ())

private:
    std::vector<Mark> _marks;
};

}  // namespace engine
