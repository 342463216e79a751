import type { Point } from "../../../design/records/index.ts";

/** In pixels, y growing downwards */
export type PathCommand =
  | { readonly type: "M" | "L"; readonly x: number; readonly y: number }
  | {
      readonly type: "C";
      readonly x1: number;
      readonly y1: number;
      readonly x2: number;
      readonly y2: number;
      readonly x: number;
      readonly y: number;
    }
  | { readonly type: "Q"; readonly x1: number; readonly y1: number; readonly x: number; readonly y: number }
  | { readonly type: "Z" };

/** Turned about the origin by an angle in radians, then moved to the place */
export function turnedCommands(
  commands: readonly PathCommand[],
  { x: right, y: down }: Point,
  angle: number,
): PathCommand[] {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const place = (x: number, y: number) => ({ x: cos * x - sin * y + right, y: sin * x + cos * y + down });
  return commands.map((command): PathCommand => {
    if (command.type === "Z") return command;
    const end = place(command.x, command.y);
    if (!("x1" in command)) return { type: command.type, ...end };
    const { x: x1, y: y1 } = place(command.x1, command.y1);
    if (!("x2" in command)) return { type: "Q", x1, y1, ...end };
    const { x: x2, y: y2 } = place(command.x2, command.y2);
    return { type: "C", x1, y1, x2, y2, ...end };
  });
}
