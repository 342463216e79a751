import { expect, test } from "vitest";
import { saveVembleBrandKit } from "./local-store.ts";

test("favourites are read once, kept to 40, and joined by the brand kits", async () => {
  const key = "vemble-favourites-v1";
  localStorage.setItem(key, JSON.stringify({ colours: ["#ABCDEF", "red", "#abc", 7], fonts: ["Lora"] }));
  const kit = { id: "k", name: "Pen", colours: ["#123456"], fonts: {}, logos: [], styles: [] };
  await saveVembleBrandKit(kit as unknown as Parameters<typeof saveVembleBrandKit>[0]);
  const { favourites, toggleFavouriteColour, toggleFavouriteFont } = await import("./favourites.ts");
  expect(favourites.get().colours).toEqual(["#abcdef"]);

  for (let shade = 0; shade < 40; shade += 1) toggleFavouriteColour(`#0000${(16 + shade).toString(16)}`);
  toggleFavouriteColour("linen");
  expect([favourites.get().colours.length, favourites.get().colours.at(-1)]).toEqual([40, "#000010"]);
  toggleFavouriteFont("Lora");
  expect(JSON.parse(localStorage.getItem(key)!)).toEqual({ colours: favourites.get().colours, fonts: [] });
  await expect.poll(() => favourites.get().kits.map(({ name }) => name)).toContain("Pen");
});
