import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { createDesignHistory } from "./history.ts";
import { normalizeDesign } from "./normalize-design.ts";
import type { Design } from "./records/index.ts";

const blank = normalizeDesign();
const doc = (name: string) => ({ ...blank, name }) as Design & { name: string };
const names = (docs: readonly Design[]) => docs.map((entry) => (entry as { name?: string }).name).join(" ");
const [a, b, c, d] = ["a", "b", "c", "d"].map(doc);

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function start(session = { past: [] as readonly Design[], future: [] as readonly Design[] }) {
  const history = createDesignHistory(a, session);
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
    history.commit(c);
    expect(state()).toBe("b | c | ");
  });
});

test("commits of one key fold while each follows within 1.5 seconds", () => {
  const { history, session } = start();
  const steps = [0, 1000, 2400, 3899, 5399].map((time) => {
    vi.setSystemTime(time);
    history.commit(doc(`${time}`), "k");
    return session.past.length;
  });
  expect(steps).toEqual([1, 1, 1, 1, 2]);
  history.commit(b);
  history.commit(c, "k");
  expect(session.past.length).toBe(4);
  history.checkpoint();
  history.commit(d, "k");
  history.commit(a, "k");
  expect(session.past.length).toBe(5);
});

test("redo gives back all that undo took, and any entry can be shown", () => {
  vi.stubGlobal("localStorage", { getItem: () => "400" });
  const { history, session, state } = start();
  const entries = Array.from({ length: 150 }, (_, step) => doc(`${step}`));
  for (const entry of entries) history.commit(entry);
  for (let step = 0; step < 200; step++) history.undo();
  expect(history.doc).toBe(a);
  for (let step = 0; step < 200; step++) history.redo();
  expect(history.doc).toBe(entries[149]);
  const { tick } = history;
  for (const nowhere of [-1, 150, 151]) history.jump(nowhere);
  expect(history.tick).toBe(tick);
  history.jump(1);
  expect([history.doc, session.past.length, session.future.length]).toEqual([entries[0], 1, 149]);
  history.commit(b);
  history.redo();
  expect(state()).toBe("a 0 | b | ");
});

test.each([
  [null, 100],
  ["0", 100],
  ["abc", 100],
  ["5", 20],
  ["-3", 20],
  ["5000", 1000],
  ["30.7", 30],
])("a stored limit of %s keeps %i steps", (stored, kept) => {
  vi.stubGlobal("localStorage", { getItem: () => stored });
  const { history, session } = start();
  for (let step = 0; step < 1010; step++) history.commit(doc(`${step}`));
  expect(session.past.length).toBe(kept);
});

test("a history made anew for its session goes on with the lists but never merges with the steps before", () => {
  const { history, session } = start();
  history.commit(b, "k");
  const again = createDesignHistory(b, session);
  expect([again.canUndo, again.tick]).toEqual([true, 0]);
  again.commit(c, "k");
  expect(session.past.length).toBe(2);
});

test("old steps go when their pictures outgrow the budget, and that is told once", () => {
  const onTrim = vi.fn();
  const session = { past: [] as readonly Design[], future: [] as readonly Design[] };
  const history = createDesignHistory(a, session, {
    bytes: 25,
    picturesIn: (entry) => ["shared", names([entry])],
    sizeOf: () => 10,
    onTrim,
  });
  for (let step = 0; step < 8; step++) history.commit(doc(`${step}`));
  expect(names(session.past)).toBe("4 5 6");
  expect(onTrim).toHaveBeenCalledTimes(1);
});

test("listeners hear what is shown, and nobody writes into a document", () => {
  const { history } = start();
  const heard: string[] = [];
  const stop = history.subscribe(() => heard.push(names([history.docRef.current])));
  history.live(b);
  history.commit(c);
  history.undo();
  stop();
  history.redo();
  expect(heard).toEqual(["b", "c", "b"]);
  expect(() => Object.assign(history.doc.artboards[0], { x: 5 })).toThrow(TypeError);
});
