import { expect, test, vi } from "vitest";
import { createBrowserFallback } from "../bridge/browser-fallback.ts";
import { offerMenus, startMenus } from "./menus.ts";
import { shell } from "./shell.ts";

test("a key that is pressed while an app is being fetched is the app's, once it is there", async () => {
  let choose = (_: string) => {};
  globalThis.vembleDesktop = {
    ...createBrowserFallback(),
    onCommand(run) {
      choose = run;
      return () => undefined;
    },
  };
  startMenus();
  shell.patch({ apps: [{ id: "kivo", title: "Kivo", dirty: false }], active: "kivo" });
  const press = { key: "n", ctrlKey: true, bubbles: true };
  document.body.dispatchEvent(new KeyboardEvent("keydown", press));
  // "New design…" of the home screen, whose menus still stand there
  choose("menu:0.0");
  expect(shell.get().dialog).toBe(null);

  const heard = vi.fn(({ key, ctrlKey }: KeyboardEvent) => [key, ctrlKey]);
  offerMenus("kivo", () => []);
  addEventListener("keydown", heard);
  await expect.poll(() => heard.mock.results.map(({ value }) => value)).toEqual([["n", true]]);
});
