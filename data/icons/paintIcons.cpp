// Paints the client's icons: every row of a table (icons.txt tells its format) in five sizes, for light and
// for dark ground, from the glyphs of an icon font. The build runs it when the table changes.
//
// usage: paintIcons table iconFont textFont outputFolder

#include <cairo-ft.h>
#include <cairo.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>
#include <memory>
#include <sstream>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr std::array sizes = {16, 20, 24, 28, 32};

/// Outlines are taken from the fonts at this height, because the graphics library rounds points to 1/256.
constexpr double fontHeight = 1000;

// Each part runs from 0 to 1, as cairo takes it.
struct Colour {
    double red, green, blue;
};
struct ColourPair {
    Colour onLight, onDark;
};

/// Which part of the icon a layer takes.
enum class Place { whole, inside, corner };

struct Box {
    double left = 0, top = 0, right = 0, bottom = 0;
};

/// The outline of a glyph or short text, at the font height.
struct Outline {
    // Copies of an outline share one path, which is freed with the last of them.
    std::shared_ptr<cairo_path_t> path;
    Box bounds;
};

struct Layer {
    Outline outline;
    ColourPair colour;
    Place place = Place::whole;
};

// Layers are painted in their order, so a later one covers the earlier ones. The same picture is
// saved under each of the names.
struct Icon {
    std::vector<std::string> names;
    std::vector<Layer> layers;
};

// Ends the whole process, also when a worker thread calls it, so callers need no path for errors.
[[noreturn]] void fail(const std::string& message) {
    std::fprintf(stderr, "icons: %s\n", message.c_str());
    std::exit(1);
}

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Context = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

Surface makeSurface(cairo_format_t format, int size) {
    return {cairo_image_surface_create(format, size, size), cairo_surface_destroy};
}

Context makeContext(const Surface& surface) {
    return {cairo_create(surface.get()), cairo_destroy};
}

/// Gives the outlines of glyphs and texts.
class Fonts {
public:
    Fonts(const char* iconFont, const char* textFont) {
        FT_Init_FreeType(&m_library);
        m_icons = open(iconFont);
        m_text = open(textFont);
    }
    // This also frees the two faces, as they belong to the library. The outlines handed out are
    // cairo paths of their own and do not need the fonts any more.
    ~Fonts() { FT_Done_FreeType(m_library); }
    Fonts(const Fonts&) = delete;
    Fonts& operator=(const Fonts&) = delete;

    /// Glyphs are drawn in a square as high as the font.
    Outline glyph(const std::string& name, double degrees) const {
        // FreeType answers 0 for a name it does not know; drawing that index would give the font's
        // sign for a missing glyph.
        const FT_UInt index = FT_Get_Name_Index(m_icons, name.c_str());
        if (index == 0) fail("the icon font has no glyph \"" + name + "\"");
        const Context context = makeContext(m_icons);
        // Positive angles turn clockwise, as cairo's y axis points down. The glyph turns about its
        // origin and not its middle, which does not matter because sharpestFit places it by its
        // bounds.
        cairo_rotate(context.get(), degrees * M_PI / 180);
        const cairo_glyph_t glyph = {index, 0, 0};
        cairo_glyph_path(context.get(), &glyph, 1);
        return outlineOf(context.get());
    }

    /// Letters take the whole width, and grow up to a third higher than the font has them.
    Outline text(const std::string& letters) const {
        const Context context = makeContext(m_text);
        cairo_text_path(context.get(), letters.c_str());
        const Box natural = outlineOf(context.get()).bounds;
        // Letters 2000 wide and 700 high get a width scale of 0.5 and a height scale of 0.665, so
        // they end up 1000 wide and 466 high. Letters 500 wide and 700 high are held by the height
        // limit of 750: both scales become 1.07, and they stay narrower than the square.
        const double widthScale = fontHeight / (natural.right - natural.left);
        const double heightScale =
            std::min(widthScale * 1.33, 0.75 * fontHeight / (natural.bottom - natural.top));
        // The path that was measured is still in the context, and would otherwise become part of
        // the result. The scale must be set before the text is traced again, as it acts on points
        // when they are added.
        cairo_new_path(context.get());
        cairo_scale(context.get(), std::min(widthScale, heightScale), heightScale);
        cairo_move_to(context.get(), 0, 0);
        cairo_text_path(context.get(), letters.c_str());
        return outlineOf(context.get());
    }

private:
    FT_Face open(const char* path) {
        FT_Face face = nullptr;
        if (FT_New_Face(m_library, path, 0, &face) != 0) fail(std::string("cannot read the font ") + path);
        return face;
    }

    static Context makeContext(FT_Face face) {
        // One pixel is enough, since only paths are built here and nothing is painted. The context
        // keeps its own reference to the surface, which therefore outlives the temporary.
        Context context = ::makeContext(makeSurface(CAIRO_FORMAT_A8, 1));
        // Hinting would fit the outlines to the pixels of the font height, while they are shown at
        // quite different sizes.
        cairo_font_face_t* font = cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
        cairo_set_font_face(context.get(), font);
        cairo_font_face_destroy(font);
        cairo_set_font_size(context.get(), fontHeight);
        return context;
    }

    static Outline outlineOf(cairo_t* context) {
        // cairo hands out a path in the coordinates of the current matrix. Without this reset the
        // rotation or scale with which the path was traced would be taken out of it again.
        cairo_identity_matrix(context);
        Outline outline{.path = {cairo_copy_path_flat(context), cairo_path_destroy}, .bounds = {}};
        Box& box = outline.bounds;
        cairo_path_extents(context, &box.left, &box.top, &box.right, &box.bottom);
        return outline;
    }

    FT_Library m_library = nullptr;
    FT_Face m_icons = nullptr;
    FT_Face m_text = nullptr;
};

// Two hexadecimal digits for each part: "#ff8000" gives 1, 0.502 and 0.
Colour parseColour(const std::string& text) {
    unsigned red, green, blue;
    if (std::sscanf(text.c_str(), "#%2x%2x%2x", &red, &green, &blue) != 3) fail("no colour: " + text);
    return {red / 255.0, green / 255.0, blue / 255.0};
}

// Two separators in a row give an empty part, but one at the end does not: "a,b," gives "a" and
// "b".
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);)
        parts.push_back(part);
    return parts;
}

// Reads from top to bottom, so a colour has to be defined above the rows that use it. The row
// "save,store ink disk +plus:green" gives one icon with two names: the glyph "disk" in ink over
// the whole area, and "plus" in green in the corner.
std::vector<Icon> readTable(const char* path, Fonts& fonts) {
    std::ifstream file(path);
    if (!file) fail(std::string("cannot read ") + path);
    std::map<std::string, ColourPair> colours;
    std::vector<Icon> icons;
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        std::string names, colour;
        if (!(words >> names) || names.front() == '#') continue;
        // In a row that defines a colour this is the new colour's name; in an icon's row it is the
        // colour with which the layers begin.
        words >> colour;
        if (names == "colour") {
            std::string onLight, onDark;
            words >> onLight >> onDark;
            colours[colour] = {parseColour(onLight), parseColour(onDark)};
            continue;
        }
        Icon icon{.names = split(names, ','), .layers = {}};
        for (std::string word; words >> word;) {
            Layer layer;
            if (word.front() == '+' || word.front() == '*') {
                layer.place = word.front() == '+' ? Place::corner : Place::inside;
                word.erase(0, 1);
            }
            // The colour is kept for the layers that follow in the row, until another one is
            // named. It has to be cut off before the rest is read as text or as glyph and angle.
            if (const size_t at = word.find(':'); at != std::string::npos) {
                colour = word.substr(at + 1);
                word.erase(at);
            }
            // Asked first, because the index operator below would add an unknown name as black.
            if (!colours.contains(colour)) fail("unknown colour in: " + line);
            layer.colour = colours[colour];
            if (word.front() == '=') {
                layer.outline = fonts.text(word.substr(1));
            } else {
                // "arrow@90" is the glyph "arrow" turned by 90 degrees; without the sign the whole
                // word is the name.
                const size_t at = word.find('@');
                layer.outline = fonts.glyph(word.substr(0, at),
                                            at == std::string::npos ? 0 : std::stod(word.substr(at + 1)));
            }
            icon.layers.push_back(layer);
        }
        icons.push_back(std::move(icon));
    }
    return icons;
}

/// Where an outline is put on the pixels.
struct Fit {
    // A point p of the outline lands on pixel p * scale + (x, y).
    double scale = 1, x = 0, y = 0;
};

// The shift comes before the scale, so that it counts in pixels. Restoring resets the matrix but
// keeps the path, so a line width set afterwards is in pixels too.
void tracePath(cairo_t* context, const Outline& outline, const Fit& fit) {
    cairo_save(context);
    cairo_translate(context, fit.x, fit.y);
    cairo_scale(context, fit.scale, fit.scale);
    cairo_append_path(context, outline.path.get());
    cairo_restore(context);
}

// The corner is the lower right one and starts on a whole pixel: at size 16 it reaches from 6 to
// 16. The inside reaches from 3.2 to 12.8 there.
Box areaOf(Place place, double size) {
    switch (place) {
    case Place::corner:
        return {size - std::ceil(size * 0.6), size - std::ceil(size * 0.6), size, size};
    case Place::inside:
        return {size * 0.2, size * 0.2, size * 0.8, size * 0.8};
    default:
        return {0, 0, size, size};
    }
}

/// How much of the covered area lies in half-covered pixels.
double blur(const Surface& surface, int size) {
    // cairo may hold back drawing, so it must be finished before the pixels are read directly.
    cairo_surface_flush(surface.get());
    const unsigned char* row = cairo_image_surface_get_data(surface.get());
    double partly = 0, covered = 0;
    for (int y = 0; y < size; ++y, row += cairo_image_surface_get_stride(surface.get()))
        for (int x = 0; x < size; ++x) {
            const double alpha = row[x] / 255.0;
            // Full and empty pixels add nothing, half-covered ones the most. One full and one
            // half-covered pixel give 0.25 / 1.5 = 0.17.
            partly += alpha * (1 - alpha);
            covered += alpha;
        }
    // A picture without any covered pixel gives 0 / 0, which is not a number and so loses the
    // comparison in sharpestFit.
    return partly / covered;
}

/// Small pictures look sharp when the edges of their shapes lie between pixels. So every outline is tried in
/// several sizes and places, and the one with the fewest half-covered pixels is taken.
Fit sharpestFit(const Layer& layer, int size) {
    const Surface surface = makeSurface(CAIRO_FORMAT_A8, size);
    const Context context = makeContext(surface);
    const Box area = areaOf(layer.place, size);
    const Box& shape = layer.outline.bounds;
    const double edge = area.right - area.left;
    // The first limit keeps a small glyph such as a dot from being blown up to the whole area. For
    // a shape of 800 × 600 in an area of 16 pixels it is the smallest of the three: the scale is
    // 0.0192, and the shape 15.4 pixels wide.
    const double largest =
        edge * std::min({1.2 / fontHeight, 1 / (shape.right - shape.left), 1 / (shape.bottom - shape.top)});

    Fit best;
    double leastBlur = 1;
    // Sizes fall in steps of 2 % of the largest; for each, places up to half a pixel from the
    // middle are tried in quarters of a pixel.
    for (double shrink = 1; shrink > 0.86; shrink -= 0.02) {
        const double scale = largest * shrink;
        const double middleX = (area.left + area.right - (shape.left + shape.right) * scale) / 2;
        const double middleY = (area.top + area.bottom - (shape.top + shape.bottom) * scale) / 2;
        for (double x = middleX - 0.5; x <= middleX + 0.5; x += 0.25)
            for (double y = middleY - 0.5; y <= middleY + 0.5; y += 0.25) {
                // A shape as wide or high as the area has only its middle place in that direction.
                // The tolerance lets it pass in spite of rounding.
                if (x + shape.left * scale < area.left - 0.05 ||
                    x + shape.right * scale > area.right + 0.05 || y + shape.top * scale < area.top - 0.05 ||
                    y + shape.bottom * scale > area.bottom + 0.05)
                    continue;
                // All tries share one surface, so the one before has to be wiped out. The path
                // needs no reset, as filling uses it up.
                cairo_set_operator(context.get(), CAIRO_OPERATOR_CLEAR);
                cairo_paint(context.get());
                cairo_set_operator(context.get(), CAIRO_OPERATOR_OVER);
                const Fit fit{scale, x, y};
                tracePath(context.get(), layer.outline, fit);
                cairo_fill(context.get());
                // On a tie the earlier try stays, which prefers the larger size.
                if (const double found = blur(surface, size); found < leastBlur) {
                    leastBlur = found;
                    best = fit;
                }
            }
    }
    return best;
}

// Each fit belongs to the layer with the same index.
void paint(const Icon& icon, const std::vector<Fit>& fits, int size, bool dark, const fs::path& folder) {
    const Surface surface = makeSurface(CAIRO_FORMAT_ARGB32, size);
    const Context context = makeContext(surface);
    for (size_t i = 0; i < icon.layers.size(); ++i) {
        const Layer& layer = icon.layers[i];
        const Colour& colour = dark ? layer.colour.onDark : layer.colour.onLight;
        tracePath(context.get(), layer.outline, fits[i]);
        if (layer.place == Place::corner) {
            // Cuts a gap around the corner shape out of the layers below, to set it apart from
            // them. At size 16 the line is 2 pixels wide: the outer half stays as a gap of 1
            // pixel, the inner half is covered by the fill, for which the path is preserved.
            cairo_set_operator(context.get(), CAIRO_OPERATOR_DEST_OUT);
            cairo_set_line_width(context.get(), size / 8.0);
            cairo_stroke_preserve(context.get());
            cairo_set_operator(context.get(), CAIRO_OPERATOR_OVER);
        }
        cairo_set_source_rgb(context.get(), colour.red, colour.green, colour.blue);
        cairo_fill(context.get());
    }
    for (const std::string& name : icon.names) {
        const fs::path path = folder / (name + ".png");
        if (cairo_surface_write_to_png(surface.get(), path.c_str()) != CAIRO_STATUS_SUCCESS)
            fail("cannot write " + path.string());
    }
}

void paintAll(const std::vector<Icon>& icons, int size, const fs::path& output) {
    // Pictures of 16 pixels lie directly in the folder of their ground, the others in one like
    // "24x24".
    const std::string sizeFolder = size == 16 ? "" : std::to_string(size) + "x" + std::to_string(size);
    for (const char* ground : {"icons", "icons_darkMode"})
        fs::create_directories(output / ground / sizeFolder);
    for (const Icon& icon : icons) {
        // Fitted once for both grounds, because the covered pixels do not depend on the colour.
        std::vector<Fit> fits;
        for (const Layer& layer : icon.layers)
            fits.push_back(sharpestFit(layer, size));
        paint(icon, fits, size, false, output / "icons" / sizeFolder);
        paint(icon, fits, size, true, output / "icons_darkMode" / sizeFolder);
    }
}

} // namespace

int main(int argc, char** argv) {
    if (argc != 5) fail("usage: paintIcons table iconFont textFont outputFolder");
    Fonts fonts(argv[2], argv[3]);
    const std::vector<Icon> icons = readTable(argv[1], fonts);
    std::vector<std::future<void>> work;
    // The threads share the icons, which they only read, and each writes its pictures to a folder
    // of its own. The size is copied, as the loop's variable changes while they run.
    for (const int size : sizes)
        work.push_back(std::async(std::launch::async, [&, size] { paintAll(icons, size, argv[4]); }));
    // Waits for each size, and passes on what its thread has thrown, for instance when a folder
    // cannot be created.
    for (std::future<void>& part : work)
        part.get();
}
