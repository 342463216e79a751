import { afterEach, expect, test, vi } from "vitest";

afterEach(() => vi.unstubAllGlobals());

async function build(desktop: boolean) {
  vi.resetModules();
  vi.stubGlobal("vembleDesktop", desktop ? {} : undefined);
  return import("./picture-intake.ts");
}

test.each([
  [true, ["gif", "svg"], "Big.png is over 360 MB — too big"],
  [false, ["svg"], "Big.png is larger than 11 MB."],
])("what comes in, on the desktop: %s", async (desktop, accepted, message) => {
  const intake = await build(desktop);
  const scan = new File(["x"], "Scan.GIF", { lastModified: 5 });
  expect(intake.withPictureMimeType(scan)).toMatchObject({
    type: "image/gif",
    name: "Scan.GIF",
    lastModified: 5,
  });
  const files = {
    gif: scan,
    svg: new File([], "a", { type: "image/svg+xml" }),
    tiff: new File([], "a.png", { type: "image/tiff" }),
    bare: new File([], "png"),
    odd: new File([], "a.constructor"),
  };
  expect(Object.entries(files).flatMap(([key, file]) => (intake.isAcceptedPicture(file) ? key : []))).toEqual(
    accepted,
  );
  expect(intake.pictureTooLargeMessage("Big.png", intake.pictureSizeLimits.picture)).toContain(message);
});

test("sizes are told in whole megabytes, then in gigabytes", async () => {
  const { formatByteSize } = await build(true);
  expect([377_487_360, 12_000_000, 3_000_000, 1_500_000_000].map(formatByteSize)).toEqual([
    "360 MB",
    "11 MB",
    "3 MB",
    "1.5 GB",
  ]);
});
