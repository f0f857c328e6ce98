/** Lengths, midpoints and approximate equality that stay right at the ends of the number range. */
export declare function hypot(x: number, y: number, z?: number): number;
export declare function mean(a: number, b: number): number;
export declare function approx(a: number, b: number, bits?: number): boolean;
export declare function pointToSegmentParameter(px: number, py: number, pz: number, ax: number, ay: number, az: number, bx: number, by: number, bz: number): number;
export declare function closestPointOnSegment(px: number, py: number, ax: number, ay: number, bx: number, by: number): [number, number];
export declare function pointToSegment(px: number, py: number, ax: number, ay: number, bx: number, by: number): number;
