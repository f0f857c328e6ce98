/** How far something must move along one axis to lie within its room; the larger begins where that does. */
export function getShiftIntoRoom(
  start: number,
  size: number,
  roomStart: number,
  roomSize: number,
): number {
  return Math.max(roomStart, Math.min(start, roomStart + roomSize - size)) - start;
}
