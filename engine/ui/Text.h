#pragma once
#include <utility>

#include "engine/base/Format.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TextLayout.h"

namespace engine {
enum class FontKind { Bold, Plain }; // bold: titles, numbers and buttons; plain: sentences

// Text with tags for colours, sizes and icons, see TextStyle. Call Redraw() after changing a public field of a text
// that is already visible.
class Text : public Graphic {
    COMPONENT(Text, Graphic, m_text, m_size, font, alignment, wraps, smallest, lineSpacing, isRich, iconWord, edgeWidth,
              edge, shadow)
public:
    Text() { SetColor(INK); }

    static constexpr Color INK{0.227f, 0.239f, 0.302f, 1};
    static constexpr float EDGE = 3.5f; // usual width of the outline
    FontKind font = FontKind::Bold;
    Alignment alignment = Alignment::Middle;
    bool wraps = false; // into lines as wide as its rectangle
    float smallest = 0; // the smallest size to which it shrinks if it doesn't fit; 0: never shrinks
    float lineSpacing = 1;
    bool isRich = true;
    std::string iconWord;
    float edgeWidth = 0;         // of the outline, in canvas units; 3.5 is usual
    std::optional<Color> edge;   // colour of the outline; none: a dark shade of the picture below
    std::optional<Color> shadow; // slightly lower, behind the letters

    const std::string& text() const { return m_text; }
    void SetText(std::string text);
    template <class... A> void Set(std::string_view format, const A&... values) { SetText(Format(format, values...)); }
    float textSize() const { return m_size; }
    void SetTextSize(float size);

    Vec2 wantedSize(float width) const override;
    float preferredWidth() const { return wantedSize(ANY_WIDTH).x; }
    const TextLayout& layout() const; // in its current rectangle
    Vec2 corner() const;              // start of the first line: the layout's (0, 0)
    void Redraw() override;
protected:
    void Build(FlatMesh& mesh, const MeshContext& context) const override;
private:
    const TextLayout& LayOut(float size, float width) const;
    const TextLayout& Fit(Vec2 space) const;
    float Indent(const TextLine& line, const Rect& rect) const;

    std::string m_text;
    float m_size = 30;
    struct CachedLayout {
        float size = 0, width = 0;
        TextLayout layout;
    };
    mutable std::array<CachedLayout, 2> m_layouts; // for the current rectangle, and for the wanted size
    mutable std::size_t m_oldest = 0;
};
} // namespace engine
