// Files from before slides had a view for each window hold the scene as one of them had it, and at most two more: that
// of the desk, after a phone had arranged it, and how another window had shown it last.
#pragma once

#include "common/saved/Bookmark.h"

namespace atlas {

struct OlderPlace {
    static constexpr std::string_view StoredName = "Place";
    SomaVector2 size, position;
    float scale = 1;
    BOOST_DESCRIBE_CLASS(OlderPlace, (), (size, position, scale), (), ())
};

struct OlderWideSlide {
    static constexpr std::string_view StoredName = "StoredSlide";
    SomaVector2 screen, canvas;
    float labelScale = 1;
    std::vector<OlderPlace> labels, pictures;  // these in drawn pixels
    SomaVector3 cameraWay;                     // from the camera of the record
    SomaVector2 lensWay;
    float scale = 1;  // to a free end of the record
    SomaVector2 way;
    BOOST_DESCRIBE_CLASS(OlderWideSlide, (),
                         (screen, canvas, labelScale, labels, pictures, cameraWay, lensWay, scale, way), (), ())
};

struct OlderLastView {
    static constexpr std::string_view StoredName = "StoredView";
    SomaVector2 canvas;
    std::vector<OlderPlace> labels, pictures;
    SomaVector3 camera;
    SomaVector2 lensWay;
    float scale = 1;  // from a free end of the record
    SomaVector2 way;
    BOOST_DESCRIBE_CLASS(OlderLastView, (), (canvas, labels, pictures, camera, lensWay, scale, way), (), ())
};

struct ArrangementInFile : Bookmark::Arrangement {
    static constexpr std::string_view StoredName = "Arrangement";
    std::optional<OlderWideSlide> wideSlide;
    std::optional<OlderLastView> lastView;
    BOOST_DESCRIBE_CLASS(ArrangementInFile, (Bookmark::Arrangement), (wideSlide, lastView), (), ())

    // The views of the record, when there is more than one.
    std::vector<Bookmark::StoredView> OlderViews(const Bookmark& bookmark) const;
};

}  // namespace atlas
