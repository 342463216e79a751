import { type Studio, until } from "../hand/studio.ts";

/** Closes all that is open, and saves nothing. */
export async function closeTabs({ page }: Studio): Promise<void> {
  while (await page.locator(".vd-tab").count()) {
    const before = await page.locator(".vd-tab").count();
    await page
      .locator(".vd-tab")
      .first()
      .getByRole("button", { name: /^Close/ })
      .click();
    const question = page.getByRole("alertdialog").getByRole("button", { name: "Don't Save" });
    await until(async () => {
      if (await question.count()) await question.click();
      return (await page.locator(".vd-tab").count()) < before;
    });
  }
}
