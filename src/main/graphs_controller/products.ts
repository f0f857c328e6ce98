/** What differs between the calculators whose graphs are saved: the server's calls and some texts. */
import type { Reply } from '#main/backend';
import * as calculator3D from '#main/calculator_3d_backend';
import * as calculator from '#main/calculator_backend';
import * as geometry from '#main/geometry_backend';
import type { Graph, SavedGraphJSON } from '#main/graph';

/**
 * The table below is a Record over this union, so a kind added here does not compile until it has
 * an entry there.
 */
export type ProductKind = 'graphing' | 'graphing3d' | 'geometry';

export interface Destination {
  /** Puts the graph into the user's list. */
  isListed: boolean;
  /** Takes its parent out of that list. */
  isUpdate: boolean;
  /** Takes these out as well, if they are there or still on their way. */
  unansweredHashes?: string[];
}

/**
 * The text fields hold message keys and not words to show, so whoever reads them has to look them
 * up in the current language first.
 */
interface Product {
  pageTitle: string;
  untitled: string;
  newGraphNotice: string;
  clearedNotice: string;
  hasRecoveryDrafts: boolean;
  /** Done with the same record, which has become the stored version. */
  save(graph: Graph, destination: Destination, lang: string): Reply<Graph>;
  getList(lang: string): Reply<SavedGraphJSON[]>;
  remove(hash: string, lang: string): Reply<unknown>;
}

const graphTexts = {
  untitled: 'account-shell-text-untitled-graph',
  newGraphNotice: 'account-shell-text-new-graph-created',
  clearedNotice: 'account-shell-text-graph-cleared',
};

const products: Record<ProductKind, Product> = {
  graphing: {
    ...graphTexts,
    pageTitle: 'account-shell-heading-graphingcalc-page-title',
    hasRecoveryDrafts: true,
    // Renames isListed and passes the rest on as it is: { isListed: true, isUpdate: false,
    // unansweredHashes: ['a'] } goes out as myGraphs: true with the other two fields unchanged and
    // lang added.
    save: (graph, { isListed, ...destination }, lang) =>
      calculator.saveGraph(graph, { myGraphs: isListed, ...destination, lang }),
    // The cast alters the type alone. Callers get whatever then() returns here, narrowed to the
    // bare list.
    getList: (lang) =>
      calculator.getGraphs({ lang }).then(({ myGraphs }) => myGraphs) as Reply<SavedGraphJSON[]>,
    remove: (hash, lang) => calculator.removeGraph({ hash, lang }),
  },
  graphing3d: {
    ...graphTexts,
    pageTitle: 'account-shell-heading-3dcalc-page-title',
    hasRecoveryDrafts: false,
    // Picks its fields by name, so unansweredHashes and lang do not reach this backend.
    save: (graph, { isListed, isUpdate }) =>
      calculator3D.saveGraph(graph, { myGraphs: isListed, isUpdate }),
    getList: () =>
      calculator3D.getGraphs().then(({ myGraphs }) => myGraphs) as Reply<SavedGraphJSON[]>,
    remove: (hash) => calculator3D.removeGraph({ hash }),
  },
  geometry: {
    pageTitle: 'account-shell-heading-geometry-page-title',
    untitled: 'account-shell-text-untitled',
    newGraphNotice: 'account-shell-text-new-construction-created',
    clearedNotice: 'account-shell-text-construction-cleared',
    hasRecoveryDrafts: false,
    save: (graph, { isListed, isUpdate }) =>
      geometry.saveConstruction(graph, { myConstructions: isListed, isUpdate }),
    getList: () =>
      geometry.getConstructions().then(({ myConstructions }) => myConstructions) as Reply<
        SavedGraphJSON[]
      >,
    remove: (hash) => geometry.removeConstruction({ hash }),
  },
};

/**
 * Looks at own keys only: an inherited name such as "toString" is refused, which the in operator
 * would accept.
 */
export function isKnownProduct(kind: string): kind is ProductKind {
  return Object.hasOwn(products, kind);
}

/**
 * Does not fail on an unknown kind but gives the geometry entry. Callers who must tell the
 * difference ask isKnownProduct first.
 */
export function getProduct(kind: string): Product {
  return isKnownProduct(kind) ? products[kind] : products.geometry;
}
