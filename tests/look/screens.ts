import { makeDesign } from "../hand/new-design.ts";
import type { Studio } from "../hand/studio.ts";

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
  editor: (studio) => makeDesign(studio),
  async selection(studio) {
    await makeDesign(studio);
    await studio.take("Shapes");
    const [x, y] = await studio.point(studio.page.locator(".vm3-base"));
    await studio.drag([
      [x - 150, y - 100],
      [x + 150, y + 100],
    ]);
  },
};
