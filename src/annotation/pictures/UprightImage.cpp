/*
 * Decodes an image file and turns its pixels as its EXIF orientation asks. ExifOf walks the JPEG
 * segments to the EXIF block, OrientationOf looks up the tag in it, and Turned copies the pixels
 * into a new image. The walk and the lookup read numbers through NumberAt, so a block that is cut
 * off yields zeros and not a read beyond its end.
 */
#include "annotation/pictures/UprightImage.h"

namespace atlas {

using engine::ByteSpan;
using engine::Image;

namespace {

constexpr std::size_t AsStored = 1;

// 0 where it reaches beyond the end.
std::size_t NumberAt(ByteSpan bytes, std::size_t place, std::size_t length, bool isBigEndian = true) {
    // Compared by subtraction, since place + length could wrap around for a huge place.
    if (place > bytes.size() || length > bytes.size() - place) return 0;
    std::size_t number = 0;
    for (std::size_t i = 0; i < length; ++i) number = number << 8 | bytes[place + (isBigEndian ? i : length - 1 - i)];
    return number;
}

// What follows the name of the JPEG's EXIF segment; empty without one.
ByteSpan ExifOf(ByteSpan file) {
    constexpr std::size_t StartOfImage = 0xFFD8, StartOfScan = 0xFFDA, Application1 = 0xFFE1, Exif = 0x45786966;
    constexpr std::size_t Head = 10;  // marker, length, "Exif\0\0"
    if (NumberAt(file, 0, 2) != StartOfImage) return {};
    for (std::size_t place = 2; place + Head <= file.size();) {
        // The stored length counts its own two bytes but not the marker, hence the 2. A size is
        // thus at least 2, and the walk moves on even when the length is 0.
        const std::size_t marker = NumberAt(file, place, 2), size = 2 + NumberAt(file, place + 2, 2);
        if (marker >> 8 != 0xFF || marker == StartOfScan || size > file.size() - place) break;
        // Other data may use the same marker, so the name decides. The check of the size keeps
        // size - Head from wrapping.
        if (marker == Application1 && size >= Head && NumberAt(file, place + 4, 4) == Exif)
            return file.subspan(place + Head, size - Head);
        place += size;
    }
    return {};
}

std::size_t OrientationOf(ByteSpan exif) {
    constexpr std::size_t OrientationTag = 0x0112, EntrySize = 12;
    const bool isBigEndian = NumberAt(exif, 0, 1) == 'M';
    const auto number = [&](std::size_t place, std::size_t length) {
        return NumberAt(exif, place, length, isBigEndian);
    };
    // Places in the block count from its first byte, where the byte order stands. An empty block
    // gives a count of 0 below, and so AsStored.
    const std::size_t directory = number(4, 4);
    for (std::size_t i = 0; i < number(directory, 2); ++i) {
        const std::size_t entry = directory + 2 + i * EntrySize;
        // The value lies 8 bytes into the entry, behind tag, type and count. A two-byte value
        // fills the front of its field in either byte order.
        if (number(entry, 2) == OrientationTag) return number(entry + 8, 2);
    }
    return AsStored;
}

// The orientation must be 1 to 8. With 6, an image of 4 by 3 becomes 3 by 4, and the stored pixel
// (3, 0) lands at (0, 0): a quarter turn clockwise.
Image Turned(const Image& stored, std::size_t orientation) {
    // For 1 to 8: whether rows become columns, and which of the stored axes (x to the right, y up) run backwards.
    struct Turn {
        bool swaps, flipsX, flipsY;
    };
    static constexpr Turn turns[] = {{false, false, false}, {false, true, false}, {false, true, true},
                                     {false, false, true},  {true, true, true},   {true, true, false},
                                     {true, false, false},  {true, false, true}};
    const Turn turn = turns[orientation - 1];
    const int width = stored.Width(), height = stored.Height();
    Image upright(turn.swaps ? height : width, turn.swaps ? width : height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            (turn.swaps ? upright.At(y, x) : upright.At(x, y)) =
                stored.At(turn.flipsX ? width - 1 - x : x, turn.flipsY ? height - 1 - y : y);
    return upright;
}

}  // namespace

Image DecodeUpright(ByteSpan file) {
    Image image = Image::Decode(file);
    const std::size_t orientation = OrientationOf(ExifOf(file));
    // Besides 1, this catches the 0 of a value that was cut off and numbers that have no row in
    // the table of turns.
    if (orientation <= AsStored || orientation > 8) return image;
    return Turned(image, orientation);
}

}  // namespace atlas
