import { expect, onTestFinished, test } from "vitest";
import { makePhoto } from "../hand/photo.ts";
import { openStudio } from "../hand/studio.ts";

test("edits made a moment before the window closes are there at the next start", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const photo = await makePhoto(studio);
  const develop = async () => {
    await studio.find("photo.jpg", "option").click();
    await studio.key("d");
    await studio.page.locator(".develop-stage[aria-busy=false]").waitFor();
    return studio.page.getByRole("slider", { name: "Exposure", exact: true }).first();
  };
  await studio.press("Darkroom");
  await studio.find("Import photos").waitFor();
  await studio.drop([photo], [800, 500]);
  const slider = await develop();
  await studio.drag([await studio.point(slider, [0.5, 0.5]), await studio.point(slider, [0.65, 0.5])]);
  await studio.find("Exposure +30", "button").waitFor();
  // The one behind the Darkroom can't be reached.
  await studio.page.getByRole("button", { name: "Close window" }).last().click({ noWaitAfter: true });
  await studio.ended();

  await studio.start();
  await studio.press("Darkroom");
  expect(await (await develop()).inputValue()).toBe("30");
});
