import { useState } from "react";
import { flushSync } from "react-dom";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { named, show } from "../../../tests/page/show.tsx";
import { giveBackFocus } from "../../kit/feel/give-back-focus.ts";
import { setComputerFonts } from "../../render/text/fonts/computer-fonts.ts";
import { FontPicker } from "./font-picker.tsx";

beforeEach(() => localStorage.clear());

function Owner({ told }: { readonly told: string[] }) {
  const [family, setFamily] = useState("Lora");
  return (
    <FontPicker value={family} onChange={setFamily} notify={(text) => told.push(text)} used={["Lora"]} />
  );
}

test("a font is found by typing, chosen by key, starred and taken away again", async () => {
  setComputerFonts([{ family: "Zapfino", source: "system" }]);
  show(<Owner told={[]} />);
  await userEvent.click(named("Font: Lora"));
  expect(document.activeElement).toBe(named("Find a font"));
  await userEvent.keyboard("playf{Enter}");
  expect(document.querySelector("[aria-label='Fonts']")).toBeNull();

  await userEvent.click(named("Font: Playfair Display"));
  await userEvent.fill(named("Find a font"), "zapf");
  named("Add Zapfino to favourites").click();
  await expect.poll(() => document.querySelectorAll(".vm3-font-row").length).toBe(2);
  named("Remove Zapfino from Vemble").click();
  await expect.poll(() => document.querySelectorAll(".vm3-font-row").length).toBe(1);
});

test("a name typed in full comes before fonts in use that only begin like it", async () => {
  const chosen: string[] = [];
  const choose = (family: string) => void chosen.push(family);
  show(<FontPicker value="Lora" onChange={choose} used={["Cinzel Decorative"]} />);
  await userEvent.click(named("Font: Lora"));
  await userEvent.keyboard("cinzel{Enter}");
  expect(chosen).toEqual(["Cinzel"]);
});

test("letters look for a font also when a star was pressed last, and reach nobody else", async () => {
  const heard: string[] = [];
  const listen = ({ key }: KeyboardEvent) => void heard.push(key);
  window.addEventListener("keydown", listen);
  onTestFinished(() => window.removeEventListener("keydown", listen));
  onTestFinished(giveBackFocus());
  show(<Owner told={[]} />);
  await userEvent.click(named("Font: Lora"));
  await userEvent.click(named("Add Lora to favourites"));
  await userEvent.keyboard("v");
  expect([named<HTMLInputElement>("Find a font").value, heard]).toEqual(["v", []]);
});

test("a name that isn't installed is said so in the list, not in a message", async () => {
  const told: string[] = [];
  show(<Owner told={told} />);
  await userEvent.click(named("Font: Lora"));
  await userEvent.click(named("Add by name"));
  await userEvent.fill(named("Installed font name"), "No Such Face");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => document.querySelector("[role=alert]")?.textContent).toMatch(/No Such Face/);
  expect(told).toEqual([]);
});

test("of 300 families only those in view are built, at once", async () => {
  setComputerFonts(
    Array.from({ length: 300 }, (_, index) => ({ family: `Face ${index}`, source: "system" })),
  );
  show(<Owner told={[]} />);
  flushSync(() => named("Font: Lora").click());
  const count = document.querySelectorAll(".vm3-font-row").length;
  expect(count).toBeGreaterThan(10);
  expect(count).toBeLessThan(60);
});
