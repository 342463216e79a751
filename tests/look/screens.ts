import { makeDesign } from "../hand/new-design.ts";
import type { Studio } from "../hand/studio.ts";

/** A page of Create new, once its pictures are there */
const createPage =
  (name: string, pictures = 0) =>
  async (studio: Studio): Promise<void> => {
    await studio.press("Create new");
    await studio.press(name);
    if (pictures)
      await studio.page
        .locator(".vd-create img")
        .nth(pictures - 1)
        .waitFor();
  };

const settingsPage = (name: string) => async (studio: Studio) => {
  await studio.press("Settings");
  await studio.press(name);
};

/** What the command palette opens in a design with a rectangle */
const byPalette = (command: string) => async (studio: Studio) => {
  await selection(studio);
  await studio.key("Control+K");
  await studio.type(command);
  await studio.key("Enter");
  await studio.page.waitForTimeout(600);
};

async function selection(studio: Studio): Promise<void> {
  await makeDesign(studio);
  await studio.take("Shapes");
  const [x, y] = await studio.point(studio.page.locator(".vm3-base"));
  await studio.drag([
    [x - 150, y - 100],
    [x + 150, y + 100],
  ]);
}

/** The main screens and how to get to each from a fresh start; `npm run look` takes their pictures. */
export const screens: Readonly<Record<string, (studio: Studio) => Promise<void>>> = {
  home: async () => undefined,
  async create(studio) {
    await studio.press("Create new");
    await studio.find("Create new", "dialog").waitFor();
  },
  async templates(studio) {
    await studio.press("Create new");
    await studio.press("Templates");
    await studio.page.locator(".vd-templates img").nth(11).waitFor();
  },
  logos: createPage("Logos & shapes"),
  brand: createPage("Brand guidelines", 18),
  "content-kit": createPage("Amazon A+", 8),
  print: createPage("Print & books"),
  async "print-set-up"(studio) {
    await createPage("Print & books")(studio);
    await studio.page.getByRole("button", { name: /^Print setup/ }).click();
  },
  settings: settingsPage("Appearance"),
  storage: settingsPage("Storage"),
  updates: settingsPage("Updates"),
  darkroom: async (studio) => studio.press("Darkroom"),
  async kivo(studio) {
    await studio.press("Kivo");
    await studio.page.waitForTimeout(1500);
  },
  async brontivo(studio) {
    await studio.press("Brontivo");
    await studio.page.waitForTimeout(1500);
  },
  editor: (studio) => makeDesign(studio),
  "layer-style": byPalette("Layer style"),
  recolour: byPalette("Recolour artwork"),
  swatches: byPalette("Swatches"),
  export: byPalette("Export"),
  selection,
};
