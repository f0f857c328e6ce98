"""Cuts the two math fonts out of the STIX Two fonts; README.md says how to run it.

Upright signs keep their places. The math italic alphabet moves from its mathematical code points to
the plain letters, so that a formula is plain text in a page. The width of an italic letter includes
its overhang at the right: a bracket or a superscript after it needs no correction.
"""
import sys
from pathlib import Path

from fontTools.fontBuilder import FontBuilder
from fontTools.pens.boundsPen import BoundsPen
from fontTools.pens.t2CharStringPen import T2CharStringPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont

FAMILY = 'Lumaro Math'
UPRIGHT = (
    ' !"#$%&\'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~'
    '\u00a0\u2004\u2005\u2006\u2009\u200a\u205f'
    'ΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩ'
    '−·×÷±∓°′…∞≤≥≠≈∼≅≡∝∥∦⊥∠△⟨⟩⌊⌋⌈⌉←→↔⇒⇔∈∉⊂⊆∪∩∅∀∃∂∇∧∨¬∘∣‖√£€¥–—‘’“”'
)
# Large operators are the ones drawn for displayed formulas, shown at 1.4 times the size of the text.
LARGE = {'∑': 1 / 1.4, '∏': 1 / 1.4, '∫': 0.78 / 1.4}
ITALIC = (
    {chr(97 + i): 'ℎ' if i == 7 else chr(0x1D44E + i) for i in range(26)}
    | {chr(65 + i): chr(0x1D434 + i) for i in range(26)}
    | {chr(0x3B1 + i): chr(0x1D6FC + i) for i in range(25)}
    | dict(zip('ϵϑϕϱϖ', '𝜖𝜗𝜙𝜚𝜛'))
)


def main(folder: Path) -> None:
    text = TTFont(folder / 'mjx-stx-n.woff2')
    large = TTFont(folder / 'mjx-stx-lo.woff2')
    here = Path(__file__).parent
    upright = {char: (text, char, 1) for char in UPRIGHT}
    upright |= {char: (large, char, scale) for char, scale in LARGE.items()}
    build(upright, 'Regular', 0, here / 'math-upright.woff2')
    italic = {char: (text, source, 1) for char, source in ITALIC.items()}
    build(italic, 'Italic', 15, here / 'math-italic.woff2')


def build(signs: dict, style: str, overhang: int, target: Path) -> None:
    """Writes one font; a sign may stick out of its width by `overhang` thousandths of the size."""
    names, outlines, metrics = {}, {'.notdef': T2CharStringPen(500, None).getCharString()}, {'.notdef': (500, 0)}
    for char, (font, source, scale) in sorted(signs.items()):
        glyphs = font.getGlyphSet()
        glyph = glyphs[font.getBestCmap()[ord(source)]]
        bounds = BoundsPen(glyphs)
        glyph.draw(bounds)
        left, _, right, _ = bounds.bounds or (0, 0, 0, 0)
        width = round(scale * (max(glyph.width, right - overhang) if overhang else glyph.width))
        # A large operator stays centred on the axis of the fraction bars, 258 above the baseline.
        lift = 0 if scale == 1 else 258 / 1.4 - scale * (bounds.bounds[1] + bounds.bounds[3]) / 2
        pen = T2CharStringPen(width, glyphs)
        glyph.draw(TransformPen(pen, (scale, 0, 0, scale, 0, lift)))
        name = f'uni{ord(char):04X}'
        names[ord(char)] = name
        outlines[name] = pen.getCharString()
        metrics[name] = (width, round(scale * left))
    builder = FontBuilder(1000, isTTF=False)
    builder.setupGlyphOrder(list(outlines))
    builder.setupCharacterMap(names)
    builder.setupCFF(f'LumaroMath-{style}', {'FullName': f'{FAMILY} {style}'}, outlines, {})
    builder.setupHorizontalMetrics(metrics)
    builder.setupHorizontalHeader(ascent=772, descent=-228)
    builder.setupOS2(sTypoAscender=772, sTypoDescender=-228, sTypoLineGap=0, usWinAscent=772, usWinDescent=228)
    builder.setupNameTable({
        'copyright': 'Copyright 2001-2021 The STIX Fonts Project Authors; Copyright 2022 MathJax, Inc.',
        'familyName': FAMILY,
        'styleName': style,
        'licenseDescription': 'SIL Open Font License, Version 1.1',
        'licenseInfoURL': 'https://scripts.sil.org/OFL',
    })
    builder.setupPost(keepGlyphNames=False)
    builder.font.flavor = 'woff2'
    builder.save(target)
    print(target.name, len(names), 'signs,', target.stat().st_size, 'bytes')


main(Path(sys.argv[1]))
