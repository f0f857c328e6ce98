/** Arithmetic of points, and colours from three numbers. */

import { hsl } from 'd3-color';
import { clamp } from '#core/lib/clamp';
import { hypot } from '../distance';

/**
 * The functions here read only the first two coordinates, so further ones are ignored and drop out
 * of the results.
 */
type Point = readonly number[];
type NewPoint = [x: number, y: number];
type Color = [red: number, green: number, blue: number];

export function distance(p: Point, q: Point): number {
  return hypot(q[0] - p[0], q[1] - p[1]);
}

export function midpoint(p: Point, q: Point): NewPoint {
  return [0.5 * (p[0] + q[0]), 0.5 * (p[1] + q[1])];
}

export function addPoints(p: Point, q: Point): NewPoint {
  return [p[0] + q[0], p[1] + q[1]];
}

export function subtractPoints(p: Point, q: Point): NewPoint {
  return [p[0] - q[0], p[1] - q[1]];
}

export function negatePoint(p: Point): NewPoint {
  return [-p[0], -p[1]];
}

export function multiplyPoint(p: Point, factor: number): NewPoint {
  return [factor * p[0], factor * p[1]];
}

export function dividePoint(p: Point, divisor: number): NewPoint {
  return [p[0] / divisor, p[1] / divisor];
}

/** A colour from channels of 0 to 255. */
export function rgb(red: number, green: number, blue: number): Color {
  return [toChannel(red), toChannel(green), toChannel(blue)];
}

/**
 * Rounds to a whole number and limits it to the range, so 127.5 becomes 128 and 300 becomes 255.
 */
function toChannel(x: number): number {
  return clamp(Math.round(x), 0, 255);
}

/** A colour from a hue in degrees, saturation and value. */
export function hsv(hue: number, saturation: number, value: number): Color {
  const v = clamp(value, 0, 1);
  // Converts to lightness for hsl: full saturation and value give 1 * (1 - 1 / 2) = 0.5, and then
  // strength (1 - 0.5) / 0.5 = 1.
  const lightness = v * (1 - clamp(saturation, 0, 1) / 2);
  // At black and white the divisor below is 0 and the quotient would be NaN.
  const isGray = lightness === 0 || lightness === 1;
  const strength = isGray ? 0 : (v - lightness) / Math.min(lightness, 1 - lightness);
  // The hue is clamped, not wrapped, so 400 counts as 360, which is red like 0.
  const { r, g, b } = hsl(clamp(hue, 0, 360), strength, lightness).rgb();
  return rgb(r, g, b);
}
