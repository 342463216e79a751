import { expect, test } from "vitest";
import { createLifecycle } from "./lifecycle.ts";

function setUp(platform = "linux") {
  const done: string[] = [];
  const state = { window: true };
  const lifecycle = createLifecycle({
    platform,
    windowExists: () => state.window,
    askPage: (reason) => done.push(`ask ${reason}`),
    closeWindow() {
      done.push("close");
      state.window = false;
      lifecycle.windowClosed();
    },
    quit: () => done.push("quit"),
  });
  return { lifecycle, done, state };
}

test("a cancelled quit doesn't come back with the next close", async () => {
  const { lifecycle, done } = setUp("darwin");
  lifecycle.quit();
  lifecycle.quit();
  lifecycle.cancel();
  expect(lifecycle.windowMayClose()).toBe(false);
  await lifecycle.approve();
  expect(done).toEqual(["ask close", "ask close", "close"]);
});

test("on macOS the studio goes on without a window, and asks again for the next one", async () => {
  const { lifecycle, done, state } = setUp("darwin");
  lifecycle.windowMayClose();
  await lifecycle.approve();
  state.window = true;
  lifecycle.windowOpened();
  lifecycle.quit();
  await lifecycle.approve();
  expect(done).toEqual(["ask close", "close", "ask close", "close", "quit"]);
  state.window = false;
  lifecycle.quit();
  expect(done.at(-1)).toBe("quit");
});

test("an action that waits for the page's approval replaces the closing; when it fails, closing asks again", async () => {
  const { lifecycle, done } = setUp();
  lifecycle.closeThen(() => Promise.reject(new Error("no installer")));
  await expect(lifecycle.approve()).rejects.toThrow("no installer");
  expect(lifecycle.windowMayClose()).toBe(false);
  expect(done).toEqual(["ask close", "ask close"]);
});
