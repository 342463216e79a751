/*
 * Drives the undo history with tiny named documents and checks what it shows, which lists it keeps
 * and how its steps are named. The helper `start` hands the history a session record that the test
 * holds too, so the lists can be read from outside after any call. The history compares documents
 * by identity, hence the shared constants and the checks with `toBe`. The clock is faked, because
 * commits of one key fold by the time between them.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { createHistory } from "./history.ts";

interface Doc {
  readonly name: string;
  readonly parts: readonly { x: number }[];
}

const doc = (name: string): Doc => ({ name, parts: [{ x: 0 }] });
const names = (docs: readonly Doc[]) => docs.map(({ name }) => name).join(" ");
const [a, b, c, d] = ["a", "b", "c", "d"].map(doc);

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

/**
 * The default is made anew for each call, so no lists leak between tests. `state` reads "past |
 * shown | future", and an empty list leaves only its space.
 */
function start(session = { past: [] as readonly Doc[], future: [] as readonly Doc[] }) {
  const history = createHistory(a, { limit: 400, lists: session });
  const state = () => `${names(session.past)} | ${names([history.doc])} | ${names(session.future)}`;
  return { history, session, state };
}

describe("a gesture", () => {
  test("is one step, from the document before it", () => {
    const { history, state } = start();
    history.checkpoint();
    history.live(b);
    history.live(c);
    history.commit(d);
    expect(state()).toBe("a | d | ");
    history.undo();
    expect(state()).toBe(" | a | d");
  });

  test.each([
    ["changes nothing", []],
    ["comes back to where it began", [c, b]],
  ])("that %s leaves the lists and redo as they were", (_, shown) => {
    const { history, state } = start();
    history.commit(b);
    history.commit(c);
    history.undo();
    const { tick } = history;
    history.checkpoint();
    for (const document of shown) history.live(document);
    // With nothing shown live, `commit` returns early and the tick stands still. After c and b the
    // first `live` had pushed b and emptied redo, so `commit` puts the kept lists back, which
    // moves the tick.
    history.commit(b);
    expect(state()).toBe("a | b | c");
    expect(history.tick === tick).toBe(shown.length === 0);
  });

  test("that is taken back leaves no step, and redo", () => {
    const { history, state } = start();
    history.commit(b);
    history.undo();
    history.checkpoint();
    history.live(c);
    history.live(d);
    history.cancel();
    expect(state()).toBe(" | a | b");
  });

  test("that live alone began is undone to what was live", () => {
    const { history, state } = start();
    history.live(b);
    // Without a checkpoint `live` replaces a and pushes nothing, so a is in no list afterwards.
    history.commit(c);
    expect(state()).toBe("b | c | ");
  });
});

test("commits of one key fold while each follows within 1.5 seconds", () => {
  const { history, session } = start();
  // The times are gaps, not moments: each commit renews the window, so the fourth still folds 3899
  // ms after the first. A gap of exactly 1500 is too long.
  const steps = [0, 1000, 1400, 1499, 1500].map((time) => {
    vi.advanceTimersByTime(time);
    history.commit(doc(`${time}`), "k");
    return session.past.length;
  });
  expect(steps).toEqual([1, 1, 1, 1, 2]);
  history.commit(b);
  history.commit(c, "k");
  expect(session.past.length).toBe(4);
  // A checkpoint ends the folding, so d takes a fifth step although its key and time would fit; a
  // then folds into it.
  history.checkpoint();
  history.commit(d, "k");
  history.commit(a, "k");
  expect(session.past.length).toBe(5);
});

test("redo gives back all that undo took, and any entry can be shown", () => {
  const { history, session, state } = start();
  const entries = Array.from({ length: 150 }, (_, step) => doc(`${step}`));
  for (const entry of entries) history.commit(entry);
  for (let step = 0; step < 200; step++) history.undo();
  expect(history.doc).toBe(a);
  for (let step = 0; step < 200; step++) history.redo();
  expect(history.doc).toBe(entries[149]);
  const { tick } = history;
  // Entry 150 is the one already shown, after a and 149 others; -1 and 151 lie outside. None of
  // them may move the tick.
  for (const nowhere of [-1, 150, 151]) history.jump(nowhere);
  expect(history.tick).toBe(tick);
  history.jump(1);
  expect([history.doc, session.past.length, session.future.length]).toEqual([entries[0], 1, 149]);
  history.commit(b);
  history.redo();
  expect(state()).toBe("a 0 | b | ");
});

test("a history made anew for its session goes on with the lists but never merges with the steps before", () => {
  const { history, session } = start();
  history.commit(b, "k");
  const again = createHistory(b, { limit: 400, lists: session });
  expect([again.canUndo, again.tick]).toEqual([true, 0]);
  // Key and time match the commit before, but the open merge lives in the old history and not in
  // the lists.
  again.commit(c, "k");
  expect(session.past.length).toBe(2);
});

test("listeners hear what is shown, and nobody writes into a document", () => {
  const { history } = start();
  const heard: string[] = [];
  const stop = history.subscribe(() => heard.push(names([history.doc])));
  history.live(b);
  history.commit(c);
  history.undo();
  stop();
  history.redo();
  expect(heard).toEqual(["b", "c", "b"]);
  expect(() => Object.assign(history.doc.parts[0], { x: 5 })).toThrow(TypeError);
});

test("steps keep their names through merging, undo and redo", () => {
  const { history } = start();
  history.commit(b, "k", "Trim");
  // A folded commit keeps the name its step began with, so "Trim again" is dropped.
  history.commit(c, "k", "Trim again");
  history.checkpoint();
  history.live(a);
  history.commit(d, undefined, "Move");
  expect(history.names()).toEqual({ past: ["Trim", "Move"], future: [] });
  expect([history.undo(), history.undo()]).toEqual(["Move", "Trim"]);
  expect(history.names()).toEqual({ past: [], future: ["Trim", "Move"] });
  expect(history.redo()).toBe("Trim");
});

test("a document counts as saved again when undo comes back to it, also when it changed during the saving", () => {
  const { history } = start();
  history.commit(b);
  const written = history.doc;
  history.commit(c);
  history.markSaved(written);
  expect(history.isSaved).toBe(false);
  history.undo();
  expect(history.isSaved).toBe(true);
});

test("every commit may be followed by a change of its own, made from the document before the step", () => {
  const settle = (doc: Doc, before: Doc) => ({ ...doc, name: `${before.name}>${doc.name}` });
  const history = createHistory(a, { limit: 9, settle });
  history.checkpoint();
  history.live(b);
  // Here b is already shown, yet the open gesture makes this a step: `settle` gets a as `before`,
  // not the live b.
  history.commit(b);
  expect(history.doc.name).toBe("a>b");
  history.undo();
  expect(history.doc).toBe(a);
});
