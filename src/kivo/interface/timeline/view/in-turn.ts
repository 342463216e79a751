/** Milliseconds of a frame that go into drawings; half of them are left for those that wait. */
const longest = 8;
/** What the browser needs besides, to bring one more changed canvas into the window */
const handOver = 1.2;

/** Answers whether there was anything to draw. */
type Draw = () => boolean;

let spent = 0;
let isAsked = false;
const waiting = new Set<Draw>();

function run(draw: Draw): void {
  const start = performance.now();
  waiting.delete(draw);
  if (draw()) spent += handOver;
  spent += performance.now() - start;
}

function next(): void {
  isAsked = false;
  for (const draw of waiting) if (spent <= longest) run(draw);
  // What is drawn from here on is seen in the next frame.
  spent = 0;
  if (waiting.size) ask();
}

const ask = () => {
  if (!isAsked) requestAnimationFrame(next);
  isAsked = true;
};

/** Draws at once while the frame has time for it, else in one of the next: a design brings forty tracks in one go. */
export function drawInTurn(draw: Draw): void {
  if (spent <= longest / 2) run(draw);
  else waiting.add(draw);
  ask();
}

/** However often it is asked for, it draws once, in the next frame that has time for it. */
export function drawLater(draw: Draw): void {
  waiting.add(draw);
  ask();
}

export const dropDrawing = (draw: Draw): void => {
  waiting.delete(draw);
};
