import { ownMemory } from "../hand/memory.ts";
import { type Studio, until } from "../hand/studio.ts";
import { weigh } from "./look.ts";

/** Megabytes by which the studio may be heavier than at its start, once what was open is closed: programs stay. */
export const mostLeft = 250;

/** Milliseconds until the files of closed designs are forgotten */
const sweeping = 95_000;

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

/**
 * Closes all that is open: the megabytes of its own that the studio takes from then on. Two things are no part of that: the driver of
 * this test lets the browser keep up to 200 MB of what the page has loaded, until it connects anew. And the browser keeps
 * up to 500 MB of pixels that it has shown, for five minutes or until the computer needs room.
 */
export async function memoryAfterClosing(studio: Studio): Promise<number> {
  await closeTabs(studio);
  await studio.reconnect();
  await studio.page.waitForTimeout(sweeping);
  await weigh(studio);
  const devtools = await studio.page.context().newCDPSession(studio.page);
  await devtools.send("Memory.simulatePressureNotification", { level: "critical" });
  await studio.page.waitForTimeout(3000);
  return ownMemory(studio);
}
