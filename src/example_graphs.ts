/** The example graphs of the saved-graphs drawer, as JSON text in the server's form. */
import type { SavedGraphJSON } from '#main/graph';
import { getStateURL, getThumbURL } from '#main/graph-addresses';

/** Hash, name and access. The server keeps state and thumbnail under the name. */
const listed = [
  ['zyaaaazdq5', 'lines-slope-intercept-form', 'all'],
  ['lqgkmlrku7', 'lines-point-slope-form', 'all'],
  ['kzwyiy8xgj', 'lines-two-point-form', 'all'],
  ['bktknuaax0', 'parabolas-standard-form', 'all'],
  ['ege7egvygg', 'parabolas-vertex-form', 'all'],
  ['f1r0ozxys1', 'parabolas-standard-form-plus-tangent', 'all'],
  ['gjtckwdfrq', 'trig-period-and-amplitude', 'all'],
  ['7cmjzeoxdo', 'trig-phase', 'all'],
  ['6pjknqxb1h', 'trig-wave-interference', 'link'],
  ['ctzadrtlnn', 'trig-unit-circle', 'all'],
  ['hqxgxh39pq', 'conic-sections-circle', 'all'],
  ['ldmtnv4lf2', 'conic-sections-parabola-and-focus', 'all'],
  ['ebhoqa0vog', 'conic-sections-ellipse-with-foci', 'all'],
  ['kqnhgo4kbx', 'conic-sections-hyperbola', 'all'],
  ['btwxwhqm3j', 'polar-rose', 'all'],
  ['2ts4gzcqis', 'polar-logarithmic-spiral', 'all'],
  ['srxdq4uazl', 'polar-limacon', 'all'],
  ['wznfgj0us2', 'polar-conic-sections', 'link'],
  ['yavkg68m2z', 'parametric-introduction', 'all'],
  ['bajamaekpb', 'parametric-cycloid', 'link'],
  ['3fcrnfufl1', 'transformations-translating-a-function', 'link'],
  ['wojusorxhv', 'transformations-scaling-a-function', 'link'],
  ['iingi0s37g', 'transformations-inverse-of-a-function', 'link'],
  ['lhzocfyl3k', 'stats-linear-regression', 'link'],
  ['8wk7rjmla4', 'stats-anscombes-quartet', 'link'],
  ['k34h232afb', 'stats-fourth-order-polynomial', 'all'],
  ['mpblgp4gxz', 'lists-family-of-sin-curves', 'link'],
  ['czcntu5z94', 'lists-curve-stitching', 'link'],
  ['dpxijbzmtm', 'lists-plotting-a-list-of-points', 'link'],
  ['cexhocqo2n', 'calculus-derivatives', 'link'],
  ['okg0aqhnua', 'calculus-secant-line', 'link'],
  ['r4pbud0kmb', 'calculus-tangent-line', 'link'],
  ['u8khw0um5j', 'calculus-taylor-expansion-of-sin-x', 'link'],
  ['4vjryafmex', 'calculus-integrals', 'link'],
  ['wyzyjyza06', 'calculus-integral-with-adjustable-bounds', 'link'],
  ['3k6a9xarse', 'calculus-fundamental-theorem-of-calculus', 'link'],
];

/** Hash, name, the word that opens the graph, and its title where the name is not the title. */
const hidden = [
  ['xnnfynb1yd', 'pac-man', 'virivadado'],
  ['exi3is04rj', 'pride-flag', 'pride'],
  ['ne4nkvx3pa', 'pride-flag-waving', 'pride', 'pride-flag'],
  ['q7orettcbs', '3d-world', 'virivadado'],
  ['ytmhv5sqtx', 'checkerboard-inversion', 'virivadado'],
  ['zxh8cv2pea', 'regular-sine-wave', 'virivadado'],
  ['zhqp9k0gaw', 'fastest-path-to-a-point', 'virivadado'],
  ['snwri6bvn9', 'fireworks', 'virivadado'],
  ['fsp4vixwpq', 'fractal-valentine', 'virivadado'],
  ['ac3xnronkc', 'outstretched-arm', 'virivadado'],
];

/**
 * Finds the name of an example by its hash, in both lists. It holds the second column and not the
 * title: `ne4nkvx3pa` gives "pride-flag-waving", although that graph is titled with "pride-flag".
 * Hashes must be unique across the lists, as a later entry would replace an earlier one.
 */
export const exampleNames = new Map([...listed, ...hidden].map(([hash, name]) => [hash, name]));

/**
 * The listed graphs come first, in the order of their table, then the hidden ones. A hidden graph
 * has "link" access and carries its opening word in `easterEgg`. Its title falls back to the name
 * when the fourth column is absent, so "pac-man" serves as both, while "pride-flag-waving" shares
 * the title of "pride-flag".
 */
export const exampleGraphs: SavedGraphJSON[] = [
  ...listed.map(([hash, name, access]) => describe(hash, name, access)),
  ...hidden.map(([hash, name, easterEgg, title = name]) => ({
    ...describe(hash, title, 'link'),
    easterEgg,
  })),
];

/**
 * The text is made once, when the module loads, so a later change to `exampleGraphs` does not show
 * up in it.
 */
export default JSON.stringify(exampleGraphs);

/**
 * Builds one entry in the form of a saved graph. Both addresses come from the hash alone, so a
 * title may differ from the name without touching them. The title is a prefixed key, such as
 * "graphing-calculator-label-example-graph-trig-phase". As a function declaration it is hoisted,
 * which lets the array above call it.
 */
function describe(hash: string, title: string, access: string): SavedGraphJSON {
  return {
    hash,
    parent_hash: null,
    thumbUrl: getThumbURL(hash),
    stateUrl: getStateURL(hash),
    title: `graphing-calculator-label-example-graph-${title}`,
    access,
    created: 'Tue, 22 Dec 2026 12:00:00 GMT',
    example: true,
  };
}
