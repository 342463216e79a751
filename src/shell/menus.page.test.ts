import { expect, test, vi } from "vitest";
import { createBrowserFallback } from "../bridge/browser-fallback.ts";
import { offerMenus, startMenus } from "./menus.ts";
import { shell } from "./shell.ts";
import { connectApp } from "./tabs/app-tabs.ts";

let choose = (_: string) => {};
// Must be in place before `startMenus`, which registers its command callback with the desktop
// right away.
globalThis.vembleDesktop = {
  ...createBrowserFallback(),
  onCommand(run) {
    choose = run;
    return () => undefined;
  },
};
startMenus();

const press = { key: "n", ctrlKey: true, bubbles: true };

test("a key that is pressed while an app is being fetched is the app's, once it is there", async () => {
  shell.patch({ apps: [{ id: "kivo", title: "Kivo", dirty: false }], active: "kivo" });
  document.body.dispatchEvent(new KeyboardEvent("keydown", press));
  // "New design…" of the home screen, whose menus still stand there
  choose("menu:0.0");
  expect(shell.get().dialog).toBe(null);

  const heard = vi.fn(({ key, ctrlKey }: KeyboardEvent) => [key, ctrlKey]);
  // The held press is sent again from a timer, so a listener added just after this call still
  // hears it.
  offerMenus("kivo", () => []);
  addEventListener("keydown", heard);
  await expect.poll(() => heard.mock.results.map(({ value }) => value)).toEqual([["n", true]]);
});

test("in an app without menus of its own, the keys of home's act", () => {
  shell.patch({ apps: [{ id: "brontivo", title: "Brontivo", dirty: false }], active: "brontivo" });
  // A connected handle ends the wait for the app, although it never offered menus.
  connectApp("brontivo", { dirty: () => false, title: () => "", save: async () => true, discard: () => {} });
  document.body.dispatchEvent(new KeyboardEvent("keydown", press));
  choose("menu:0.0");
  expect(shell.get().dialog?.id).toBe("new");
});
