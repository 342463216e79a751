import { joinParts, type Part, type Shape } from "./shape.ts";

interface Held {
  readonly shapes: readonly Shape[];
  holders: number;
}

/** Equal things share their shapes on the graphics card; what nothing shows any more is freed. */
export class Shapes {
  private readonly held = new Map<string, Held>();

  take(key: string, make: () => readonly Part[]): readonly Shape[] {
    let held = this.held.get(key);
    if (!held) {
      held = { shapes: joinParts(make()), holders: 0 };
      this.held.set(key, held);
    }
    held.holders++;
    return held.shapes;
  }

  release(key: string): void {
    const held = this.held.get(key);
    if (!held || --held.holders > 0) return;
    this.held.delete(key);
    for (const { geometry } of held.shapes) geometry.dispose();
  }
}
