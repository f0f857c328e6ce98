/**
 * The interval of a variable on which an expression is defined. Plain data: it goes from the analysis
 * to the curve sampler.
 */
export type Domain =
  /** Defined nowhere. */
  | { type: 'empty' }
  | { type: 'unknown' }
  /** From the first number to the second; whether the ends belong to it is not told. */
  | { type: 'known'; bounds: [number, number] };

export function emptyDomain(): Domain {
  return { type: 'empty' };
}

export function unknownDomain(): Domain {
  return { type: 'unknown' };
}

/** Empty for bounds in the wrong order and for NaN. */
export function knownDomain(bounds: [number, number]): Domain {
  const [min, max] = bounds;
  return min <= max ? { type: 'known', bounds } : emptyDomain();
}

export function allReals(): Domain {
  return knownDomain([Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY]);
}

export function intersectDomains(a: Domain, b: Domain): Domain {
  if (a.type === 'empty' || b.type === 'empty') return emptyDomain();
  if (a.type === 'unknown' || b.type === 'unknown') return unknownDomain();
  const min = Math.max(a.bounds[0], b.bounds[0]);
  const max = Math.min(a.bounds[1], b.bounds[1]);
  return knownDomain([min, max]);
}
