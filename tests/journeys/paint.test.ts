/*
 * Paints with pen and mouse in a real studio and judges the result by the pixels on the board.
 * `openPaint` sets known tool options, and `openSquare` adds an empty design and goes to painting.
 * `stroke` draws through places of the window, and `colours` names what is seen at such places, so
 * both use the same coordinates. The checks poll, because paint may reach the board a little after
 * the input.
 */
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/**
 * The red has to pass the limits in `colours`: #c81e1e has 200 of red, above 150, and 30 of green,
 * below 90.
 */
const options = { fill: "#c81e1e", brushSize: 30, brushID: "b-fineliner", snap: false };

/**
 * Stores the options before there is a design, and has the studio closed when the test ends,
 * passed or failed.
 */
async function openPaint(): Promise<Studio> {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  await studio.evaluate((stored) => {
    localStorage.setItem("plimsa-vemble-tool-options-v1", JSON.stringify(stored));
  }, options);
  return studio;
}

async function openSquare(): Promise<Studio> {
  const studio = await openPaint();
  await makeDesign(studio);
  await studio.press("Paint");
  return studio;
}

/**
 * Searches the toolbar alone, so a button of the same name elsewhere in the window cannot be hit.
 */
const take = (studio: Studio, tool: string) =>
  studio.press(
    studio.page.getByLabel("Tools", { exact: true }).getByRole("button", { name: tool, exact: true }),
  );

/** One stroke of a pressing pen from place to place, all in one go. */
const stroke = (studio: Studio, ...places: readonly (readonly [number, number])[]) =>
  studio.pen(
    places.flatMap(([x, y], index) => {
      // The first place has none before it, so its four points fall together. After that the way
      // is divided evenly: from x 400 to 800 the pen goes by 500, 600 and 700.
      const [fromX, fromY] = places[index - 1] ?? [x, y];
      return [1, 2, 3, 4].map((step) => ({
        x: fromX + ((x - fromX) * step) / 4,
        y: fromY + ((y - fromY) * step) / 4,
        pressure: 0.5,
      }));
    }),
  );

/** "red" or "white" and so on, as the board shows them at places of the window. */
async function colours(studio: Studio, ...places: readonly (readonly [number, number])[]): Promise<string> {
  return studio.evaluate((points) => {
    const tiles = [...document.querySelectorAll<HTMLCanvasElement>(".vm3-base canvas")];
    const read = ([x, y]: readonly [number, number]) => {
      const canvas = tiles.find((tile) => {
        const { left, top, right, bottom } = tile.getBoundingClientRect();
        // Right and bottom edges are left out, so a point on the seam of two tiles belongs to just
        // one of them.
        return x >= left && x < right && y >= top && y < bottom;
      })!;
      const box = canvas.getBoundingClientRect();
      // From window pixels to the canvas's own, which may differ: 64 px into a tile shown 256 wide
      // but 512 px large is column 128.
      const left = ((x - box.left) / box.width) * canvas.width;
      const top = ((y - box.top) / box.height) * canvas.height;
      const [r, g, b] = canvas.getContext("2d")!.getImageData(left, top, 1, 1).data;
      // The limits are wide enough for slight shifts of a colour. Half-covered edges can come out
      // as "other", so the places to read should lie well inside or outside a stroke.
      if (Math.min(r!, g!, b!) > 200) return "white";
      return r! > 150 && g! < 90 ? "red" : b! > 150 && r! < 90 ? "blue" : "other";
    };
    return points.map(read).join(" ");
  }, places);
}

test("two quick strokes keep to the selection, are undone one by one, and are both in the file saved at once", async () => {
  const studio = await openSquare();
  await take(studio, "Marquee (select)");
  await studio.drag([
    [500, 300],
    [700, 600],
  ]);
  await take(studio, "Brush");
  await stroke(studio, [400, 400], [800, 400]);
  await stroke(studio, [400, 500], [800, 500]);
  // On the first stroke left of the selection, inside it and right of it, then inside it on the
  // second. The strokes run from x 400 to 800, the selection from 500 to 700.
  const places = [
    [450, 400],
    [600, 400],
    [750, 400],
    [600, 500],
  ] as const;
  // Pressed before anything has waited for the strokes to show, so the file has to include even
  // paint that is still being worked in.
  await studio.key("Control+S");
  const file = join(studio.home, "Documents", "strokes.vemble");
  await studio.chooseFile(file);
  await studio.page.getByText("Saved “strokes.vemble”").first().waitFor();
  await expect.poll(() => colours(studio, ...places)).toBe("white red white red");
  await studio.key("Control+Z");
  await expect.poll(() => colours(studio, ...places)).toBe("white red white white");
  await studio.key("Control+Z");
  await expect.poll(() => colours(studio, ...places)).toBe("white white white white");
  await studio.key("Control+Shift+Z");
  await studio.key("Control+Shift+Z");
  await expect.poll(() => colours(studio, ...places)).toBe("white red white red");

  await studio.kill();
  // A path that the studio has not met before: the strokes shown after the restart have to come
  // from the bytes of the file.
  const copy = join(studio.home, "Documents", "copy.vemble");
  writeFileSync(copy, readFileSync(file));
  await studio.start();
  await studio.startSecond([copy]);
  await studio.page.locator(".vm3-base").first().waitFor();
  await expect.poll(() => colours(studio, ...places)).toBe("white red white red");
});

test("Shift goes on straight from the last stroke, Escape takes a stroke back, and locked alpha keeps to the paint", async () => {
  const studio = await openSquare();
  await stroke(studio, [450, 300], [460, 300]);
  // The straight line runs from the stroke's end at 460, 300 to 800, 500. At x 630, half of the
  // way, it is at y 400, which is where the paint is looked for; y 300 would be paint that went on
  // level.
  await studio.press([800, 500], { modifiers: ["Shift"] });
  await expect.poll(() => colours(studio, [630, 400], [630, 300])).toBe("red white");

  await studio.page.mouse.move(450, 600);
  await studio.page.mouse.down();
  await studio.page.mouse.move(800, 600, { steps: 5 });
  // The stroke has to be seen first, or the white after Escape would prove nothing. The button is
  // still down at that time, and its release must not bring the stroke back.
  await expect.poll(() => colours(studio, [600, 600])).toBe("red");
  await studio.key("Escape");
  await studio.page.mouse.up();
  await expect.poll(() => colours(studio, [600, 600], [630, 400])).toBe("white red");

  await studio.press("Lock transparent pixels — paint only where there's already paint");
  // Passes over both places, but just one has paint: at x 600 this stroke is at y 360, the older
  // line at about 382.
  await stroke(studio, [580, 330], [680, 480]);
  await expect.poll(() => colours(studio, [630, 400], [600, 350])).toBe("red white");
});

test("erasing a photo hides it and the restoring brush brings it back, the picture itself untouched", async () => {
  const studio = await openPaint();
  const photo = join(studio.home, "Pictures", "blue.png");
  // The page draws the picture, as Node has no canvas of its own, and hands it over as text.
  // Splitting at the comma drops the head of the data URL and leaves the base64.
  const drawn = await studio.evaluate(() => {
    const canvas = document.createElement("canvas");
    [canvas.width, canvas.height] = [800, 600];
    const context = canvas.getContext("2d")!;
    context.fillStyle = "#1030e0";
    context.fillRect(0, 0, 800, 600);
    return canvas.toDataURL().split(",")[1]!;
  });
  writeFileSync(photo, Buffer.from(drawn, "base64"));
  await studio.drop([photo], [800, 500]);
  await studio.page.locator(".vm3-base").first().waitFor();
  await expect.poll(() => colours(studio, [620, 500])).toBe("blue");
  await studio.key("e");
  await stroke(studio, [500, 500], [750, 500]);
  // Tests the first word alone, the place under the eraser; what shows there instead of blue is
  // left open.
  await expect.poll(() => colours(studio, [620, 500], [620, 400])).not.toMatch(/^blue/);
  await studio.key("Shift+E");
  await stroke(studio, [500, 500], [750, 500]);
  await expect.poll(() => colours(studio, [620, 500], [620, 400])).toBe("blue blue");
  // One undo takes back the restoring stroke and not the erasing before it, so the place is hidden
  // again.
  await studio.key("Control+Z");
  await expect.poll(() => colours(studio, [620, 500])).not.toBe("blue");
});
