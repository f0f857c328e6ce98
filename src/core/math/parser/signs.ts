/**
 * The command words that stand for a sign instead of a letter or a name, and that mean nothing here.
 * None may be taken for a variable: sin(30°) would be the sine of thirty times some slider.
 */
const table = `
  \\degree ° \\circ ∘ \\pm ± \\mp ∓ \\ast ∗ \\star ⋆ \\bullet • \\oplus ⊕ \\otimes ⊗ \\wedge ∧ \\land ∧
  \\vee ∨ \\lor ∨ \\cup ∪ \\cap ∩ \\setminus ∖ \\ne ≠ \\neq ≠ \\approx ≈ \\cong ≅ \\simeq ≃ \\equiv ≡
  \\propto ∝ \\perp ⊥ \\parallel ∥ \\nparallel ∦ \\mid ∣ \\ll ≪ \\gg ≫ \\in ∈ \\notin ∉ \\ni ∋ \\subset ⊂
  \\subseteq ⊆ \\supset ⊃ \\supseteq ⊇ \\to → \\rightarrow → \\leftarrow ← \\leftrightarrow ↔ \\mapsto ↦
  \\Rightarrow ⇒ \\Leftarrow ⇐ \\Leftrightarrow ⇔ \\implies ⇒ \\iff ⇔ \\angle ∠ \\triangle △ \\partial ∂
  \\nabla ∇ \\forall ∀ \\exists ∃ \\neg ¬ \\lnot ¬ \\emptyset ∅ \\varnothing ∅ \\therefore ∴ \\because ∵
  \\langle ⟨ \\rangle ⟩ \\lfloor ⌊ \\rfloor ⌋ \\lceil ⌈ \\rceil ⌉ \\vert | \\lvert | \\rvert | \\Vert ∥ \\| ∥
  \\lbrace { \\rbrace } \\dots … \\cdots ⋯ \\prime ′ \\backslash \\`
  .trim()
  .split(/\s+/);

/** The sign that each of them shows. */
export const signs: ReadonlyMap<string, string> = new Map(
  table.flatMap((word, index) => (index % 2 === 0 ? [[word, table[index + 1]]] : [])),
);
