/** Milliseconds after which one looks again: a coder that has failed reports nothing more. */
const lookAgain = 200;

/** Waits until a decoder or encoder takes more. */
export const roomIn = (coder: EventTarget, hasRoom: () => boolean): Promise<void> =>
  new Promise((resolve) => {
    const done = () => {
      clearTimeout(timer);
      coder.removeEventListener("dequeue", look);
      resolve();
    };
    const look = () => {
      if (hasRoom()) done();
    };
    const timer = setTimeout(done, lookAgain);
    coder.addEventListener("dequeue", look);
  });
