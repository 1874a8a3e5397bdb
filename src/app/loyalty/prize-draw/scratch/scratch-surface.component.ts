import { Component, type ElementRef, output, signal, viewChild } from '@angular/core';

/** The canvas and the finger's reach, in the canvas's own pixels. The screen shows it at half this size. */
const side = 560;
const radius = 66;
/** A grid over the whole surface. */
const points = Array.from({ length: 100 }, (_, index) => ({
  x: ((index % 10) + 0.5) * (side / 10),
  y: (Math.floor(index / 10) + 0.5) * (side / 10),
}));

/** A cover that a finger rubs away. With a keyboard or a screen reader, pressing it takes it off at once. */
@Component({
  selector: 'app-scratch-surface',
  template: `
    <img
      #cover
      hidden
      src="./assets/imgs/icons/rasparOpen.svg"
      alt=""
      (load)="pen().drawImage(cover, 0, 0, side, side)"
    />
    <button
      type="button"
      aria-label="Raspar a raspadinha"
      [disabled]="done()"
      (pointerdown)="touch($event)"
      (pointermove)="rub($event)"
      (click)="$event.detail === 0 && finish()"
    >
      <img src="/assets/imgs/icons/cadeado.svg" alt="" width="64" height="64" />
      <canvas #canvas [width]="side" [height]="side" [hidden]="done()"></canvas>
    </button>
  `,
  styles: `
    button {
      position: relative;
      display: grid;
      place-items: center;
      width: 280px;
      height: 280px;
      margin-inline: auto;
      padding: 0;
      border: 0;
      border-radius: var(--v-r-card);
      background: var(--v-amber-soft);
      overflow: hidden;
      touch-action: none;
    }
    canvas {
      position: absolute;
      width: 100%;
      height: 100%;
    }
  `,
})
export class ScratchSurfaceComponent {
  /** Emits once, when half of the surface is rubbed away. */
  readonly scratched = output();

  protected readonly side = side;
  protected readonly done = signal(false);
  /** Where the finger was before, within the same stroke. */
  private last?: { x: number; y: number };
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  /** The points that the finger has not passed yet. */
  private covered = points;

  protected pen(): CanvasRenderingContext2D {
    return this.canvas().nativeElement.getContext('2d')!;
  }

  /** The stroke goes on even when the finger leaves the surface. */
  protected touch(press: PointerEvent): void {
    this.canvas().nativeElement.setPointerCapture(press.pointerId);
    this.last = undefined;
    this.rub(press);
  }

  protected rub({ buttons, clientX, clientY }: PointerEvent): void {
    if (!buttons || this.done()) return;
    const box = this.canvas().nativeElement.getBoundingClientRect();
    const to = { x: ((clientX - box.x) * side) / box.width, y: ((clientY - box.y) * side) / box.height };
    const from = this.last ?? to;
    this.last = to;

    const stroke = new Path2D(`M${from.x} ${from.y}L${to.x + 0.1} ${to.y}`);
    const pen = Object.assign(this.pen(), {
      globalCompositeOperation: 'destination-out',
      lineCap: 'round',
      lineWidth: 2 * radius,
    });
    pen.stroke(stroke);
    this.covered = this.covered.filter(({ x, y }) => !pen.isPointInStroke(stroke, x, y));
    if (this.covered.length <= points.length / 2) this.finish();
  }

  protected finish(): void {
    if (this.done()) return;
    this.done.set(true);
    this.scratched.emit();
  }
}
