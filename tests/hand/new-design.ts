import type { Studio } from "./studio.ts";

/** Makes an empty design of this size in pixels, wherever the studio is, and waits until it is shown. */
export async function makeDesign(studio: Studio, width = 1080, height = 1080): Promise<void> {
  await studio.key("Control+N");
  const dialog = studio.page.getByRole("dialog", { name: "Create new" });
  await dialog.getByRole("textbox", { name: "Width" }).fill(`${width}`);
  await dialog.getByRole("textbox", { name: "Height" }).fill(`${height}`);
  await dialog.getByRole("button", { name: `Create · ${width} × ${height} px` }).click();
  await dialog.waitFor({ state: "detached" });
  await studio.page.locator(".vm3-page canvas").first().waitFor();
}
