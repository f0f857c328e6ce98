export declare function quad(f: (x: number) => number, a: number, b: number, maxPieces?: number): number;
