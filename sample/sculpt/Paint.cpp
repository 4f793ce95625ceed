/*
 * Gives each kind of tissue its colour and painted relief, worked out from noise at a point.
 * PainterFor looks up a painter by material name; the plain ones are Mottled, while the fibrous
 * ones ask the body for the grain at the point and draw streaks along it. Tendons, ligaments and
 * muscles then pass through RunningIntoBone, which blends them into Bone near their root. A grain
 * whose length is not positive means that there is no direction to follow, and the fibre painters
 * test for it before they use its coordinates.
 */
#include "sculpt/Paint.h"

#include <cmath>
#include <cstdlib>
#include <map>

#include "sculpt/Living.h"

namespace sample {
namespace {

Paint Bone(Vec p, Vec, const FieldNode&) {
    const float broad = Clouds(p / 3.1f, 3, 11), fine = Noise(p / 0.16f, 5), pores = Noise(p / 0.07f, 9);
    Vec colour = glm::mix(Colour("F0E9D9"), Colour("D8C7A6"), 0.36f + 0.6f * broad);
    // Noise above 0.25 darkens, and above 0.3 it also sinks the surface, so pores are scattered
    // spots and not an even grain.
    colour *= 1 + 0.025f * fine - 0.03f * std::max(pores - 0.25f, 0.f);
    return {colour, 0.003f * fine - 0.008f * std::max(pores - 0.3f, 0.f)};
}

Paint Tooth(Vec p, Vec, const FieldNode&) {
    return {glm::mix(Colour("F7F0DC"), Colour("EADCB6"), 0.5f + 0.5f * Clouds(p / 0.6f, 2, 3)), 0};
}

Paint Cartilage(Vec p, Vec, const FieldNode&) {
    return {glm::mix(Colour("BFCDCB"), Colour("DDE2DA"), 0.5f + 0.7f * Clouds(p / 1.2f, 3, 21)),
            0.002f * Noise(p / 0.2f, 4)};
}

Paint Fibres(Vec p, const Grain& g, Vec light, Vec dark, float bundles = 1) {
    // At 0.7 bundles this is 0.091; below 0.6 it stays at 0.078, so very fine fibres fade instead
    // of sharpening further.
    const float finest = 0.13f * std::max(bundles, 0.6f);  // what has finer ones has a sharper texture, too
    const float coarse = Streaks(p, g, 0.36f * bundles, 31, finest), fine = Streaks(p, g, 0.16f * bundles, 32, finest);
    const Vec colour = glm::mix(
        light, dark, std::clamp(0.5f + 0.55f * coarse + 0.35f * fine + 0.2f * Clouds(p / 2.f, 2, 6), 0.f, 1.f));
    // The signs are opposite to those in the colour: a streak that darkens also lies deeper.
    // Broader bundles get a proportionally stronger relief.
    return {colour, bundles * (-0.022f * coarse - 0.010f * fine)};
}

// Bundles of fibres run side by side from end to end. Where they draw together, each grows into its neighbour.
struct Seam {
    float away;   // centimetres
    float share;  // 1 on the seam, 0 in the middle of a bundle
};

// Numbers the bundles across the body, then doubles them up where they get too narrow, blending
// two neighbouring steps of doubling so that the change is gradual. Callers must have ruled out a
// grain without length.
Seam SeamAt(const Grain& g, float width) {
    constexpr float Narrowest = 0.5f;
    constexpr int Ranks = 3;  // so often, two can become one
    const float along = g.along * g.length;
    // Measured in bundles, not centimetres: a slow sway and a weaker, quicker one keep the bundles
    // from running dead straight.
    const float wander = 0.3f * Noise(Vec(0.4f * g.across / width, along / 14, 0.5f + 0.4f * g.above / width), 81) +
                         0.12f * Noise(Vec(g.across / width, along / 5, 0.5f + g.above / width), 82);
    // Around a round body they close without a gap.
    const float count = std::max(4 * std::round(0.25f * g.girth / width), 4.f);
    const float place = (g.girth > 0 ? g.around / g.girth * count : g.across / width) + wander;
    // The breadth of one bundle at this point, after the grain has spread or drawn together. The
    // lower bound keeps the logarithm below finite where the spread is 0.
    const float own = std::max((g.girth > 0 ? g.girth / count : width) * g.spread, 1e-3f);
    const auto among = [&](float joined) {
        const float at = place / joined, away = std::abs(at - std::round(at));
        return Seam{away * joined * own, 4 * away * away};
    };
    // How many doublings bring a bundle to the narrowest breadth: at 0.2 it is log2(2.5), about
    // 1.3, so the result lies between pairs and fours. From 0.5 up it is 0 and nothing is joined.
    // Round bodies stop at 2, since eight would not always divide the count.
    const float rank = std::clamp(std::log2(Narrowest / own), 0.f, float(g.girth > 0 ? Ranks - 1 : Ranks));
    const Seam finer = among(std::exp2(std::floor(rank))), coarser = among(std::exp2(std::ceil(rank)));
    // Holds one step over most of the way and changes over in between; at a whole rank both steps
    // are the same.
    const float share = Smooth(0.2f, 0.8f, rank - std::floor(rank));
    return {Mix(finer.away, coarser.away, share), Mix(finer.share, coarser.share, share)};
}

// As an engraver draws it: round bundles, fine fibres along them, and dark lines between.
Paint Flesh(Vec p, const Grain& g, float bundles) {
    if (g.length <= 0) return Fibres(p, g, Colour("9C4234"), Colour("64221B"), bundles);
    const float width = 0.85f * bundles, along = g.along * g.length;
    // Noise drawn out along the fibres, for one breadth of streak. It fades out as that breadth,
    // narrowed by the spread, falls from 0.13 to 0.07: at half spread 0.34 is still full at 0.17,
    // while 0.11 has gone at 0.055.
    const auto streak = [&](float across, float length, int seed) {
        return Smooth(0.07f, 0.13f, across * g.spread) *
               Noise(Vec(g.across / across, along / length, 0.5f + g.above / across), seed);
    };
    const float fine = 0.6f * streak(0.34f * bundles, 15 * bundles, 84) +
                       0.6f * streak(0.17f * bundles, 8 * bundles, 85) +
                       0.5f * streak(0.11f * bundles, 6 * bundles, 86);
    // Where all streaks have faded this leaves 0.42, an even colour between the two reds.
    const float dark = 0.42f + 0.3f * streak(1.4f * width, 11, 83) + 0.5f * fine;
    const Seam nearest = SeamAt(g, width);
    const float seam = nearest.share, line = seam * Smooth(0.25f, 0, nearest.away);
    const Vec colour = glm::mix(Colour("B04F3E"), Colour("64201A"), std::clamp(dark, 0.f, 1.f));
    // Here and there a thin pale sheath comes to the surface.
    const float sheath = Smooth(-0.15f, -0.6f, streak(0.17f * bundles, 9 * bundles, 87));
    return {glm::mix(glm::mix(colour, Colour("D49A86"), 0.33f * sheath), Colour("43120E"), 0.7f * line),
            bundles * (-0.05f * seam - 0.05f * line - 0.014f * fine)};
}

// Silvery, so that one tells it from bones and ligaments, with darker lines between its bundles.
Paint Sinew(Vec p, const Grain& g) {
    Paint sinew = Fibres(p, g, Colour("F4F1E8"), Colour("C4C2B8"));
    if (g.length <= 0) return sinew;
    const Seam nearest = SeamAt(g, 0.55f);
    const float line = nearest.share * Smooth(0.16f, 0.02f, nearest.away);
    sinew.colour = glm::mix(sinew.colour, Colour("A39C8C"), 0.6f * line);
    sinew.height -= 0.012f * line;
    return sinew;
}

// What grows into a bone takes its colour there, each fibre at a place of its own: from `far` above the bone on.
Paint RunningIntoBone(const Paint& own, Vec p, Vec normal, const FieldNode& body, const Grain& g, float far = 0.16f) {
    // Up to this much, weighted by the streaks, the border moves up or down from fibre to fibre.
    const float ragged = 0.75f * far;
    // With the default that is beyond 0.28: the paint stays as it is and Bone need not be worked
    // out.
    if (g.toRoot > far + ragged) return own;
    const float away = g.toRoot + ragged * (Streaks(p, g, 0.3f, 51) + 0.6f * Streaks(p, g, 0.14f, 52));
    // Bone begins at `far` and is complete at 0.12 of it, so from 0.16 down to about 0.02.
    const float share = Smooth(far, 0.12f * far, away);
    const Paint bone = Bone(p, normal, body);
    return {glm::mix(own.colour, bone.colour, share), Mix(own.height, bone.height, share)};
}

Paint Tendon(Vec p, Vec normal, const FieldNode& body) {
    const Grain g = body.GrainAt(p);
    return RunningIntoBone(Sinew(p, g), p, normal, body, g);
}

// Golden, so that one tells it from the bones that it joins.
Paint Ligament(Vec p, Vec normal, const FieldNode& body) {
    const Grain g = body.GrainAt(p);
    return RunningIntoBone(Fibres(p, g, Colour("EADBBB"), Colour("BFA273")), p, normal, body, g);
}

// So thin that it is paler than other ligaments.
Paint Interosseous(Vec p, Vec normal, const FieldNode& body) {
    const Grain g = body.GrainAt(p);
    return RunningIntoBone(Fibres(p, g, Colour("F0E9D8"), Colour("C4B08A"), 0.7f), p, normal, body, g);
}

// Thin, and woven without a direction of its own: its fibres run down the limb.
Paint Woven(Vec p, Vec normal, const FieldNode& body) {
    // The empty grain goes to the fibres alone; the distance to the bone still comes from the
    // body's own grain.
    return RunningIntoBone(Fibres(p, {}, Colour("E6D8B8"), Colour("CBB389")), p, normal, body, body.GrainAt(p), 0.1f);
}

}  // namespace

Vec Colour(const char* hex) {
    // Six hex digits without a leading sign: "A3443A" gives 163, 68 and 58, each then divided by
    // 255. Text that does not start as a number comes out black.
    const unsigned long v = std::strtoul(hex, nullptr, 16);
    return Vec(float((v >> 16) & 255), float((v >> 8) & 255), float(v & 255)) / 255.f;
}

float Streaks(Vec p, const Grain& g, float width, int seed, float finest) {
    // Without a grain, the noise is stretched nine times along y instead. `finest` plays no part
    // here.
    if (g.length <= 0) return Noise(p / Vec(width, width * 9, width), seed);
    // With `finest` at 0.1, streaks narrower than 0.06 vanish and those above 0.14 show in full.
    // They are 14 times as long as they are wide.
    return Smooth(0.6f * finest, 1.4f * finest, width * g.spread) *
           Noise(Vec(g.across / width, g.along * g.length / (width * 14), 0.5f + g.above / width), seed);
}

Painter Mottled(Vec colour, float variation, float size, float relief) {
    // Captures by value, because the painter outlives this call.
    return [=](Vec p, Vec, const FieldNode&) {
        const float soft = Clouds(p / size, 3, 17);
        return Paint{colour * (1 + variation * 2 * soft), relief * Noise(p / (size * 0.25f), 8)};
    };
}

float Interlocked(Vec p, const Grain& g, float beyond, float reach, float bundles) {
    // Two widths of streak give the fingers finer tips. Where both fade, this is 0 and the border
    // becomes a plain gradient.
    const float bundle = Streaks(p, g, 0.45f * bundles, 41, 0.13f) + 0.8f * Streaks(p, g, 0.22f * bundles, 42, 0.13f);
    // The streaks shift the border: with a reach of 2, a bundle value of 0.5 acts as if the point
    // lay 1.1 further into the tendon.
    return Smooth(-0.85f * reach, 0.85f * reach, beyond + 1.1f * reach * bundle);
}

Painter MusclePainter(float firstTendon, float lastTendon, float bundles) {
    return [=](Vec p, Vec normal, const FieldNode& body) {
        const Grain g = body.GrainAt(p);
        const Paint flesh = Flesh(p, g, bundles);
        // Without a length there are no ends to measure from, so neither tendon nor bone is
        // blended in.
        if (g.length <= 0) return flesh;
        const auto tendon = [&](float share, float fromEnd) {
            // A share of 0 means that this end stays flesh.
            if (share <= 0) return 0.f;
            const float length = share * g.length;
            const float fringe = std::clamp(0.8f * length, 0.45f, 1.f);  // short tendons are fringed, not scalloped
            // In a muscle of length 20 with a share of 0.1 the tendon is 2 long. At 0.05 along,
            // the point lies 1 beyond the border, and the reach is half the tendon, 1. The cap of
            // 2.2 keeps long tendons from fraying too far.
            return Interlocked(p, g, length - fromEnd * g.length, std::min(0.5f * length, 2.2f), fringe * bundles);
        };
        // The last end is measured backwards. Taking the larger share lets two tendons meet
        // without exceeding 1.
        const float share = std::max(tendon(firstTendon, g.along), tendon(lastTendon, 1 - g.along));
        const Paint pale = Sinew(p, g);
        const Paint muscle{glm::mix(flesh.colour, pale.colour, share), Mix(flesh.height, pale.height * 0.6f, share)};
        // Comes last, so that bone covers flesh and tendon alike at the root.
        return RunningIntoBone(muscle, p, normal, body, g);
    };
}

Painter PainterFor(const std::string& material) {
    // Built once, on the first call, and shared by later ones; callers get a copy of the painter.
    static const std::map<std::string, Painter> painters = {
        {"bone", Bone},
        {"tooth", Tooth},
        {"cartilage", Cartilage},
        {"disc", Mottled(Colour("B9C4BE"), 0.05f, 0.5f)},
        {"ligament", Ligament},
        {"interosseous", Interosseous},
        {"capsule", Woven},
        {"tendon", Tendon},
        {"aponeurosis", Tendon},
        {"membrane", Mottled(Colour("D9CDB6"))},
        {"muscle", MusclePainter(0.1f, 0.14f)},
        {"heart", Mottled(Colour("9C3B32"), 0.1f, 1.2f, 0.01f)},
        {"artery", Mottled(Colour("AC3A30"))},
        {"pulmonary_artery", Mottled(Colour("6480A6"))},
        {"vein", Mottled(Colour("476391"))},
        {"portal_vein", Mottled(Colour("6D678F"))},
        {"pulmonary_vein", Mottled(Colour("B04E45"))},
        {"nerve", Mottled(Colour("E8C257"))},
        {"cortex", Mottled(Colour("D9AFA0"), 0.05f, 0.7f, 0.006f)},
        {"cerebellum", Mottled(Colour("CFA191"), 0.05f, 0.6f, 0.006f)},
        {"white_matter", Mottled(Colour("E6D8C3"))},
        {"nucleus", Mottled(Colour("B58C8A"))},
        {"ventricle", Mottled(Colour("93ADB6"))},
        {"liver", Mottled(Colour("7E3A2C"), 0.07f, 0.5f)},
        {"bile", Coated(Colour("7F8B4E"), Colour("5D6B3A"), 0.12f)},
        {"stomach", Coated(Colour("D6978E"), Colour("C27B71"))},
        {"small_intestine", Coated(Colour("E3AFA0"), Colour("D29385"), 0.32f)},
        {"large_intestine", Coated(Colour("C9A387"), Colour("B28467"))},
        {"omentum", Mottled(Colour("DCC591"), 0.07f, 0.8f, 0.02f)},
        {"pancreas", Lobulated(Colour("E3BC93"), Colour("C4946E"), 0.55f, 0.045f)},
        {"spleen", Coated(Colour("7A3342"), Colour("5F2836"), 0.05f)},
        {"mucosa", Mottled(Colour("C4857A"))},
        {"tongue", Mottled(Colour("C66F66"), 0.06f, 0.25f, 0.015f)},
        {"gland", Lobulated(Colour("E4C6A8"), Colour("BB8C6C"), 0.36f, 0.035f)},
        {"thyroid", Lobulated(Colour("AA5645"), Colour("8A4236"), 0.4f, 0.012f)},
        {"lung", Mottled(Colour("D29A94"), 0.08f, 0.9f, 0.008f)},
        {"trachea", Mottled(Colour("D8C7B8"))},
        {"sinus", Mottled(Colour("D9A9A0"))},
        {"kidney", Coated(Colour("9D5646"), Colour("834136"), 0.12f)},
        {"bladder", Coated(Colour("DBB692"), Colour("C89C7E"))},
        {"ureter", Coated(Colour("DDB598"), Colour("C69A7F"), 0.2f)},
        {"uterus", Coated(Colour("CE8A84"), Colour("B76D69"), 0.15f)},
        {"ovary", Mottled(Colour("DCC0AE"), 0.07f, 0.3f, 0.02f)},
        {"testis", Coated(Colour("DFC8B8"), Colour("D0B09E"), 0.2f)},
        {"genital", Coated(Colour("D09888"), Colour("C08373"), 0.1f)},
        {"eye", Mottled(Colour("F1EEE6"), 0.02f)},
        {"cornea", Mottled(Colour("C9D6DA"), 0.02f)},
        {"iris", Mottled(Colour("5C7A6A"), 0.2f, 0.1f)},
        {"region", Mottled(Vec(0.97f), 0.02f, 1.f, 0)},  // white: the regions' materials bring the colours
        {"foramen", Mottled(Colour("3E3A45"), 0.02f, 1.f, 0)},
        {"skin", Mottled(Colour("D9AE94"), 0.04f, 2.f, 0.004f)},
    };
    const auto it = painters.find(material);
    // An unknown name is no error: it gets a pale, nearly even surface.
    return it != painters.end() ? it->second : Mottled(Colour("C9C2B4"), 0.02f);
}

}  // namespace sample
