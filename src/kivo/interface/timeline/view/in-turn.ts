/** Milliseconds of a frame that go into drawings */
const longest = 8;

let spent = 0;
let isAsked = false;
const waiting = new Set<() => void>();

function run(draw: () => void): void {
  const start = performance.now();
  waiting.delete(draw);
  draw();
  spent += performance.now() - start;
}

function next(): void {
  isAsked = false;
  spent = 0;
  for (const draw of waiting) if (spent <= longest) run(draw);
  if (waiting.size) ask();
}

const ask = () => {
  if (!isAsked) requestAnimationFrame(next);
  isAsked = true;
};

/** Draws at once while the frame has time for it, else in one of the next: a design brings forty tracks in one go. */
export function drawInTurn(draw: () => void): void {
  if (spent <= longest) run(draw);
  else waiting.add(draw);
  ask();
}

/** However often it is asked for, it draws once, in the next frame that has time for it. */
export function drawLater(draw: () => void): void {
  waiting.add(draw);
  ask();
}

export const dropDrawing = (draw: () => void): void => {
  waiting.delete(draw);
};
