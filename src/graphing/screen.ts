/** The size of a drawing surface in CSS pixels. */
export class Screen {
  constructor(
    readonly width: number,
    readonly height: number,
  ) {}
}
