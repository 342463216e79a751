import { cdp } from "vitest/browser";

interface Session {
  send(method: string, parameters: object): Promise<unknown>;
}

type Where = Element | { readonly x: number; readonly y: number };

let at = { x: 0, y: 0 };

/** Bits of the keys that are held down meanwhile */
let keys = 0;

/** What `hand.hold` takes; sums hold several. */
export const held = { none: 0, alt: 1, control: 2, command: 4, shift: 8 } as const;

/** A real mouse in a page test: presses, drags and double-clicks as the browser itself reports them. */
export const hand = {
  /** All that follows is done with these keys down. */
  hold(modifiers: number): void {
    keys = modifiers;
  },
  async move(to: Where, buttons = 0, modifiers = keys): Promise<void> {
    at = pointOf(to);
    await mouse("mouseMoved", { button: buttons ? "left" : "none", buttons, modifiers });
  },
  async press(to: Where = at, clickCount = 1): Promise<void> {
    await hand.move(to);
    await mouse("mousePressed", { button: "left", buttons: 1, clickCount, modifiers: keys });
  },
  async release(clickCount = 1): Promise<void> {
    await mouse("mouseReleased", { button: "left", clickCount, modifiers: keys });
  },
  async click(to: Where): Promise<void> {
    await hand.press(to);
    await hand.release();
  },
  async doubleClick(to: Where): Promise<void> {
    await hand.click(to);
    await hand.press(to, 2);
    await hand.release(2);
  },
  /** Moves on by so many pixels while pressed, in single steps as a hand does; `shift` held or not. */
  async dragBy(x: number, y: number, shift = false): Promise<void> {
    const from = at;
    const steps = Math.max(1, Math.min(8, Math.max(Math.abs(x), Math.abs(y))));
    for (let step = 1; step <= steps; step += 1)
      await hand.move(
        { x: from.x + Math.round((x * step) / steps), y: from.y + Math.round((y * step) / steps) },
        1,
        shift ? held.shift : keys,
      );
  },
};

function pointOf(to: Where): { x: number; y: number } {
  if (!(to instanceof Element)) return to;
  const box = to.getBoundingClientRect();
  return { x: Math.round(box.left + box.width / 2), y: Math.round(box.top + box.height / 2) };
}

/** The test runs in a frame of the page; the mouse is the page's. */
async function mouse(type: string, details: object): Promise<void> {
  const frame = window.frameElement?.getBoundingClientRect();
  const scale = frame ? frame.width / window.innerWidth : 1;
  const x = at.x * scale + (frame?.left ?? 0);
  const y = at.y * scale + (frame?.top ?? 0);
  await (cdp() as unknown as Session).send("Input.dispatchMouseEvent", { type, x, y, ...details });
  // The browser hands moves over with the next frame.
  await new Promise(requestAnimationFrame);
  await new Promise((resolve) => setTimeout(resolve));
}
