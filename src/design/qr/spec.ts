import {
  always,
  colour,
  flag,
  isRecord,
  needing,
  oneOf,
  orNull,
  readFields,
  record,
  text,
  whole,
} from "../../base/field.ts";
import { gradient } from "../fields/drawing-fields.ts";
import type { Gradient, PictureRef } from "../records/index.ts";

const contentTypes = ["link", "text", "email", "wifi", "phone", "sms", "contact"] as const;
export const dotStyles = ["square", "rounded", "dots", "fluid", "diamond", "bars"] as const;
export const frameStyles = ["square", "rounded", "circle", "leaf"] as const;
export const ballStyles = [...frameStyles, "diamond"] as const;
const correctionLevels = ["L", "M", "Q", "H"] as const;

export type DotStyle = (typeof dotStyles)[number];
export type FrameStyle = (typeof frameStyles)[number];
export type BallStyle = (typeof ballStyles)[number];
export type CorrectionLevel = (typeof correctionLevels)[number];

/** What a code opens. Fields of other types stay when the type changes. */
export interface QrContent {
  readonly type: (typeof contentTypes)[number];
  readonly url?: string;
  readonly text?: string;
  readonly email?: string;
  readonly subject?: string;
  readonly body?: string;
  readonly ssid?: string;
  readonly password?: string;
  readonly security?: "WPA" | "WEP" | "nopass";
  readonly hidden?: boolean;
  readonly phone?: string;
  readonly name?: string;
  readonly org?: string;
  readonly website?: string;
}

export interface QrLogo {
  readonly src: PictureRef;
  /** Percent of the code's width */
  readonly size: number;
  readonly plate: boolean;
  readonly plateColour: string;
}

/** The whole design of a code, kept by the group that shows it. */
export interface QrSpec {
  readonly content: QrContent;
  readonly dots: DotStyle;
  /** The three large corners */
  readonly eyeFrame: FrameStyle;
  readonly eyeBall: BallStyle;
  readonly colour: string;
  /** Fills the dots in place of the colour */
  readonly gradient: Gradient | null;
  readonly eyeColour: string;
  /** A colour, or "transparent" */
  readonly background: string;
  /** The quiet border, in squares of the code */
  readonly margin: number;
  readonly level: CorrectionLevel;
  readonly logo: QrLogo | null;
}

export const plainSpec: QrSpec = {
  content: { type: "link", url: "" },
  dots: "fluid",
  eyeFrame: "rounded",
  eyeBall: "rounded",
  colour: "#2a1530",
  gradient: null,
  eyeColour: "#c94a70",
  background: "#fffaf1",
  margin: 2,
  level: "M",
  logo: null,
};

const words = text();
const contentFields = {
  type: always("link", oneOf(contentTypes)),
  ...{ url: words, text: words, email: words, subject: words, body: words },
  ...{ ssid: words, password: words, hidden: flag(), phone: words, name: words, org: words, website: words },
  security: oneOf(["WPA", "WEP", "nopass"]),
};

const fields = {
  content: always(plainSpec.content, record(contentFields)),
  dots: always(plainSpec.dots, oneOf(dotStyles)),
  eyeFrame: always(plainSpec.eyeFrame, oneOf(frameStyles)),
  eyeBall: always(plainSpec.eyeBall, oneOf(ballStyles)),
  colour: always(plainSpec.colour, colour()),
  gradient: (value: unknown) => orNull(gradient)(value) ?? null,
  eyeColour: always(plainSpec.eyeColour, colour()),
  background: always(plainSpec.background, colour()),
  margin: always(plainSpec.margin, whole(0, 20)),
  level: always(plainSpec.level, oneOf(correctionLevels)),
  logo: (value: unknown) => readLogo(value) ?? null,
};

const readLogo = needing(
  ["src"],
  record({
    src: text(),
    size: always(22, whole(8, 30)),
    plate: always(true, flag()),
    plateColour: always("#ffffff", colour()),
  }),
);

/** What a group of a file holds, with what it lacks. */
export const readQrSpec = (value: unknown): QrSpec =>
  readFields(isRecord(value) ? value : {}, fields) as unknown as QrSpec;
