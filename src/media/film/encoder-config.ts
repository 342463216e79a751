export type FilmCodec = "h264" | "hevc" | "av1";

export const codecNames: Readonly<Record<FilmCodec, string>> = { h264: "H.264", hevc: "HEVC", av1: "AV1" };

/** What each level of H.264 allows: blocks of 16 by 16 pixels a second, and in one picture */
const levels = [
  { level: "28", aSecond: 245_760, inPicture: 8192 },
  { level: "2A", aSecond: 522_240, inPicture: 8704 },
  { level: "33", aSecond: 983_040, inPicture: 36_864 },
];

/** The lowest level from 4.0 on that a film fits into */
export function avcCodecForSize(width: number, height: number, fps: number): string {
  const blocks = Math.ceil(width / 16) * Math.ceil(height / 16);
  const fitting = levels.find(({ aSecond, inPicture }) => blocks * fps <= aSecond && blocks <= inPicture);
  return `avc1.6400${fitting?.level ?? "34"}`;
}

export function encoderConfig(
  codec: FilmCodec,
  width: number,
  height: number,
  fps: number,
  mbps: number,
): VideoEncoderConfig {
  const common = {
    width,
    height,
    bitrate: Math.round(mbps * 1_000_000),
    framerate: fps,
    latencyMode: "quality",
    bitrateMode: "variable",
  } as const;
  if (codec === "av1") return { ...common, codec: "av01.0.08M.08" };
  if (codec === "h264")
    return { ...common, codec: avcCodecForSize(width, height, fps), avc: { format: "avc" } };
  const level = width * height > 2_400_000 ? "L153" : "L123";
  return { ...common, codec: `hvc1.1.6.${level}.B0`, hevc: { format: "hevc" } } as VideoEncoderConfig;
}

/** The same for the graphics card where it can, else for any other means; null when nothing can */
async function supportedEncoder(config: VideoEncoderConfig): Promise<VideoEncoderConfig | null> {
  if (typeof VideoEncoder === "undefined") return null;
  for (const hardwareAcceleration of ["prefer-hardware", "no-preference"] as const) {
    const wanted = { ...config, hardwareAcceleration };
    const answer = await VideoEncoder.isConfigSupported(wanted).catch(() => null);
    if (answer?.supported) return wanted;
  }
  return null;
}

/** Fails with a sentence for the user when this computer can't make such films. */
export async function encoderFor(
  codec: FilmCodec,
  width: number,
  height: number,
  fps: number,
  mbps: number,
): Promise<VideoEncoderConfig> {
  const config = await supportedEncoder(encoderConfig(codec, width, height, fps, mbps));
  if (config) return config;
  throw new Error(
    `This computer can't encode ${codecNames[codec]} at ${width} × ${height}. Try H.264 or a smaller size.`,
  );
}

/** Whether this computer can make such films */
export const canEncodeFilm = async (
  codec: FilmCodec,
  width: number,
  height: number,
  fps: number,
): Promise<boolean> => (await supportedEncoder(encoderConfig(codec, width, height, fps, 10))) !== null;
