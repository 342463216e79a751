/*
 * Pins the frame and clock conversions in both directions, and the minutes-and-seconds form.
 */
import { expect, test } from "vitest";
import { formatDuration, formatTimecode, parseTimecode } from "./timecode.ts";

// At 29.97 the text jumps from 00:00:59;29 to 00:01:00;02, while frame 17982, the tenth minute,
// skips nothing.
test.each([
  [1799, 29.97, "00:00:59;29"],
  [1800, 29.97, "00:01:00;02"],
  [17982, 29.97, "00:10:00;00"],
  [3600, 59.94, "00:01:00;04"],
  [1440, 23.976, "00:01:00:00"],
  [-5, 25, "-00:00:00:05"],
  [24 * 3600 * 24, 24, "24:00:00:00"],
])("frame %d at %d a second is %s", (frame, fps, text) => {
  expect(formatTimecode(frame, fps)).toBe(text);
});

// Missing leading parts count as zero: "1.2;3" is 62 seconds and 3 frames, 62 * 25 + 3 = 1553.
test.each([
  ["1:00", 25, 25],
  ["01:00:00:00", 29.97, 108_000],
  [" 12 ", 25, 12],
  ["+12", 25, 12],
  ["1.2;3", 25, 1553],
  ["00:01:00;02", 29.97, 1800],
  ["01:10:00;00", 29.97, 7 * 17_982],
  ["1:x", 25, undefined],
  ["", 25, undefined],
])("%j typed at %d a second is frame %s", (text, fps, frame) => {
  expect(parseTimecode(text, fps)).toBe(frame);
});

test("long durations count minutes on", () => expect(formatDuration(4503.9)).toBe("75:03"));
