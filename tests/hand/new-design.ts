import type { Studio } from "./studio.ts";

/** In the open dialog for new designs: a square of 1080 pixels */
export async function createSquare(studio: Studio): Promise<void> {
  await studio.page.getByRole("textbox", { name: "Height" }).fill("1080");
  await studio.press("Create · 1080 × 1080 px");
}
