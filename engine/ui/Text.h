#pragma once
#include <utility>

#include "engine/base/Format.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TextLayout.h"

namespace engine {
enum class FontKind { Bold, Plain }; // titles, numbers and buttons; sentences

// Letters, with tags for colours, sizes and icons: see TextStyle. Whoever changes a plain field of a text that is shown
// already calls Redraw().
class Text : public Graphic {
    COMPONENT(Text, Graphic, m_text, m_size, font, alignment, wraps, smallest, lineSpacing, isRich, iconWord, edgeWidth,
              edge, shadow)
public:
    Text() { SetColor(INK); }

    static constexpr Color INK{0.227f, 0.239f, 0.302f, 1};
    static constexpr float EDGE = 3.5f; // the usual outline
    FontKind font = FontKind::Bold;
    Alignment alignment = Alignment::Middle;
    bool wraps = false; // into lines as wide as its rectangle
    float smallest = 0; // shrinks down to this size where it doesn't fit; 0: it never does
    float lineSpacing = 1;
    bool isRich = true;
    std::string iconWord;
    float edgeWidth = 0;         // of the outline, in canvas units; 3.5 is usual
    std::optional<Color> edge;   // its colour; without one a dark shade of the picture below
    std::optional<Color> shadow; // a little lower, behind the letters

    const std::string& text() const { return m_text; }
    void SetText(std::string text);
    template <class... A> void Set(std::string_view format, const A&... values) { SetText(Format(format, values...)); }
    float textSize() const { return m_size; }
    void SetTextSize(float size);

    Vec2 wantedSize(float width) const override;
    float preferredWidth() const { return wantedSize(ANY_WIDTH).x; }
    const TextLayout& layout() const; // as it stands in its rectangle now
    Vec2 corner() const;              // where its first line begins there: the layout's (0, 0)
    void Redraw() override;
protected:
    void Build(FlatMesh& mesh, const Surroundings& around) const override;
private:
    const TextLayout& LayOut(float size, float width) const;
    const TextLayout& Fit(Vec2 space) const;
    float Indent(const TextLine& line, const Rect& rect) const;

    std::string m_text;
    float m_size = 30;
    struct Laid {
        float size = 0, width = 0;
        TextLayout layout;
    };
    mutable std::array<Laid, 2> m_laid; // as it stands, and as it would like to
    mutable std::size_t m_oldest = 0;
};
} // namespace engine
