interface LogColourSpace {
  /** As `GradeColourSpace` keeps it, and its place in this list */
  readonly id: string;
  readonly name: string;
  /** GLSL that gives linear light for a code value `x` */
  readonly decode: string;
}

/** How cameras write much light into few values */
export const logColourSpaces: readonly LogColourSpace[] = [
  { id: "0", name: "None (Rec.709)", decode: "x" },
  {
    id: "1",
    name: "Sony S-Log3",
    decode: `x >= 171.2102946929 / 1023.0
    ? pow(10.0, (1023.0 * x - 420.0) / 261.5) * 0.19 - 0.01
    : (1023.0 * x - 95.0) * 0.01125 / (171.2102946929 - 95.0)`,
  },
  {
    id: "2",
    name: "ARRI LogC3",
    decode: `x > 0.1496582
    ? (pow(10.0, (x - 0.385537) / 0.24719) - 0.052272) / 5.555556
    : (x - 0.092809) / 5.367655`,
  },
  {
    id: "3",
    name: "Panasonic V-Log",
    decode: "x < 0.181 ? (x - 0.125) / 5.6 : pow(10.0, (x - 0.598206) / 0.241514) - 0.00873",
  },
  {
    id: "4",
    name: "Canon Log 3",
    decode: `x < 0.04076162 ? -(pow(10.0, (0.07623209 - x) / 0.42889912) - 1.0) / 14.98325
    : x <= 0.105357102 ? (x - 0.073059361) / 2.3069815
    : (pow(10.0, (x - 0.069886632) / 0.42889912) - 1.0) / 14.98325`,
  },
  {
    id: "5",
    name: "Apple Log",
    decode: `x >= 0.20847
    ? exp2((x - 0.69336945) / 0.08550479) - 0.00964052
    : sqrt(max(x, 0.0) / 47.28711236) - 0.05641088`,
  },
  {
    id: "6",
    name: "HLG",
    decode: "4.0 * (x <= 0.5 ? x * x / 3.0 : (exp((x - 0.55991073) / 0.17883277) + 0.28466892) / 12.0)",
  },
];

/** GLSL that brings a logged colour to the display, highlights rolling off softly */
export const displayedLog = `
float linearLight(float x, int space) {
${logColourSpaces
  .slice(1)
  .map(({ id, decode }) => `  if (space == ${id}) return ${decode};`)
  .join("\n")}
  return x;
}
vec3 displayed(vec3 c, int space) {
  vec3 l = 1.8 * max(vec3(linearLight(c.r, space), linearLight(c.g, space), linearLight(c.b, space)), 0.0);
  return pow(l * (1.0 + l / 36.0) / (1.0 + l), vec3(1.0 / 2.2));
}`;
