import { createEmitter } from "../base/emitter.ts";

const restored = createEmitter();
let timer: ReturnType<typeof setTimeout> | undefined;

/** Calls back shortly after canvases lost their content or got their contexts back: time to draw anew. */
export const subscribeContextRestore = (callback: () => void): (() => void) => restored.on(callback);

/** For canvases that are kept: `onLost` forgets them. Called again when the canvas is back, since it is empty then. */
export function watchCanvasContextLoss(canvas: EventTarget, onLost: () => void): void {
  const forget = () => {
    onLost();
    announce();
  };
  canvas.addEventListener("contextlost", forget);
  canvas.addEventListener("contextrestored", forget);
}

function announce(): void {
  clearTimeout(timer);
  timer = setTimeout(() => restored.emit(), 40);
}
