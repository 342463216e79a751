const hex = (value: number): string => value.toString(16).padStart(2, "0");
const twoDigits = (value: number): string => String(value).padStart(2, "0");

/** The name by which the platform's decoders know a codec, from the type of its sample entry and its record */
export function mp4CodecString(fourcc: string, config?: Uint8Array): string {
  if (fourcc === "mp4a") return `mp4a.40.${(config?.length && config[0] >> 3) || 2}`;
  if (fourcc === "Opus") return "opus";
  if (fourcc === "fLaC") return "flac";
  if (!config) return fourcc;
  if (fourcc === "avc1" || fourcc === "avc3")
    return `avc1.${hex(config[1])}${hex(config[2])}${hex(config[3])}`;
  if (fourcc === "hvc1" || fourcc === "hev1") return hevcString(fourcc, config);
  if (fourcc === "av01") {
    const [, profileAndLevel, flags] = config;
    const depth = flags & 0x40 ? (flags & 0x20 ? "12" : "10") : "08";
    return `av01.${profileAndLevel >> 5}.${twoDigits(profileAndLevel & 31)}${flags >> 7 ? "H" : "M"}.${depth}`;
  }
  if (fourcc === "vp09")
    return `vp09.${twoDigits(config[4])}.${twoDigits(config[5])}.${twoDigits(config[6] >> 4)}`;
  return fourcc;
}

function hevcString(fourcc: string, config: Uint8Array): string {
  const space = ["", "A", "B", "C"][config[1] >> 6];
  let flags = 0;
  for (let bit = 0; bit < 32; bit++) if (config[2 + (bit >> 3)] & (0x80 >> (bit & 7))) flags += 2 ** bit;
  const constraints = [...config.subarray(6, 12)];
  while (constraints.at(-1) === 0) constraints.pop();
  const tier = (config[1] >> 5) & 1 ? "H" : "L";
  return [
    fourcc,
    `${space}${config[1] & 31}`,
    flags.toString(16),
    `${tier}${config[12]}`,
    ...constraints.map((each) => each.toString(16).toUpperCase()),
  ].join(".");
}
