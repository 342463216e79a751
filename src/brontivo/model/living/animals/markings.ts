/*
 * Works out, for each vertex of the coat, how far it takes the second colour, from 0 for none to 1
 * for full. Every point is carried into the space of body, head and tail, so marks stay on their
 * part of the animal in any pose; socks are measured from the feet in the scene instead. Patterns
 * are soft masks made of products of `smoothstep`, and where several overlap the strongest counts.
 * Spots and patches are drawn from a generator seeded with the pet's name, so they come out the
 * same each time.
 */
import { smoothstep } from "../../../../base/maths.ts";
import { SplitMix64 } from "../../random/split-mix.ts";
import type { Pelt } from "./pelt.ts";
import { petLegs } from "./skeleton.ts";

/** Equal names have equal spots. */
function seedOf(name: string): number {
  let hash = 11;
  // `Math.imul` and `| 0` keep the hash a 32-bit integer. The name "a" gives 11 * 31 + 97 = 438,
  // and an empty one stays at 11.
  for (const byte of new TextEncoder().encode(name)) hash = (Math.imul(hash, 31) + byte) | 0;
  return hash;
}

/** How much of the second colour each point of the coat shows */
export function markings({ pet, sizes, frames }: Pelt, positions: Float32Array): Float32Array {
  const { bodyLength, bodyRadius: R, headSize: g, snout, legLength: L, tailLength } = sizes;
  const half = bodyLength / 2;
  const { pattern, species } = pet;
  const shares = new Float32Array(positions.length / 3);
  if (pattern === "plain") return shares;
  const random = new SplitMix64(seedOf(pet.name));
  const marks =
    pattern === "spots" || pattern === "patches"
      ? Array.from({ length: pattern === "spots" ? 16 : 6 }, () => {
          // Angles count from the top of the back, and 2.4 radians is about 138 degrees, so no
          // mark is centred on the underside. The order of draws, angle before z, is part of the
          // result: changing it moves the marks of every pet.
          const angle = random.range(-2.4, 2.4);
          const z = random.range(-0.8 * half, 0.8 * half);
          return {
            x: Math.sin(angle) * R,
            y: Math.cos(angle) * R,
            z,
            size: (pattern === "spots" ? 0.17 : 0.5) * R,
          };
        })
      : [];
  const body = frames.get("body")!.inverse()!;
  const head = frames.get("head")!.inverse()!;
  const tail = frames.get("tail")!.inverse()!;
  const feet = petLegs(pet).map(({ name }) => frames.get(`${name}Foot`)!);
  for (let i = 0; i < shares.length; i++) {
    const point = { x: positions[i * 3]!, y: positions[i * 3 + 1]!, z: positions[i * 3 + 2]! };
    const at = body.point(point);
    const face = head.point(point);
    const onTail = tail.point(point);
    // A ball round the head that grows with the snout, cut off behind. Body patterns use it to
    // keep off the face.
    const inHead = Math.hypot(face.x, face.y, face.z - 0.1 * g) < 0.75 * g + snout && face.z > -0.5 * g;
    let share = 0;
    // Taking the maximum makes the order of layers irrelevant and keeps overlaps from adding up
    // beyond 1.
    const lay = (more: number): void => {
      share = Math.max(share, more);
    };
    // Edges given from high to low make the share fall as the value rises. Here it is full below
    // -0.06 head sizes, half at 0 and gone above 0.06.
    const muzzle = inHead ? smoothstep(0.12, 0.3, face.z / g) * smoothstep(0.06, -0.06, face.y / g) : 0;
    if (pattern === "belly" || pattern === "patches") {
      const under = smoothstep(-0.3, -0.62, at.y / R) * smoothstep(1.25, 1.0, Math.abs(at.z) / half);
      const inside = smoothstep(0.62, 0.4, Math.abs(at.x) / R);
      // Fades the belly colour out further down, so it does not run along the legs.
      const low = smoothstep(-0.7 * L, -0.5 * L, at.y + 0.2 * R);
      lay(under * inside * low);
      // The breast, seen from the front
      lay(
        smoothstep(0.82, 1.0, at.z / half) *
          smoothstep(0.6, 0.35, Math.abs(at.x) / R) *
          smoothstep(0.75, 0.4, at.y / R) *
          (inHead ? 0 : 1),
      );
      lay(muzzle);
    }
    if (pattern === "mask") {
      lay(muzzle);
      if (inHead)
        lay(smoothstep(0.1, 0.25, face.z / g) * smoothstep(0.1, 0.05, Math.abs(face.y / g - 0.1)) * 0.9);
    }
    if (pattern === "socks" || pattern === "belly")
      for (const foot of feet) {
        // Height above the foot joint in leg lengths. Socks are full up to 0.24 and gone at 0.3;
        // with the belly pattern just the paws are coloured, gone at 0.06.
        const up = (point.y - foot.t.y) / L;
        const beside = Math.hypot(point.x - foot.t.x, point.z - foot.t.z) < 0.3 * L;
        if (beside) lay(smoothstep(pattern === "socks" ? 0.3 : 0.06, pattern === "socks" ? 0.24 : 0, up));
      }
    if (pattern === "socks") lay(muzzle);
    if (pattern === "stripes") {
      // One stripe repeats every 0.3 half lengths, which makes between six and seven along the
      // body. The inner sine bends them so that they do not run straight down.
      const bands = Math.sin((at.z / (0.3 * half)) * 2 * Math.PI + 0.7 * Math.sin(at.y / (0.2 * R)));
      const onBack = smoothstep(-0.6, 0, at.y / R) * smoothstep(1.15, 0.95, Math.abs(at.z) / half);
      lay(smoothstep(0.35, 0.75, bands) * onBack * (inHead ? 0 : 1));
      // 30 radians over the tail's length make nearly five rings.
      const rings = Math.sin((onTail.y / tailLength) * 30);
      if (at.z < -half && onTail.y > 0.1 * tailLength) lay(smoothstep(0.2, 0.6, rings));
      if (inHead)
        lay(
          smoothstep(0.3, 0.7, Math.cos((face.x / g) * 26)) *
            smoothstep(0.14, 0.24, face.y / g) *
            smoothstep(-0.15, 0, face.z / g),
        );
    }
    // A mark is full within 0.8 of its size and gone at 1.12. Other patterns have an empty list
    // here.
    for (const { x, y, z, size } of marks)
      lay(smoothstep(1.12, 0.8, Math.hypot(at.x - x, at.y - y, at.z - z) / size) * (inHead ? 0 : 1));
    // A fox gets its tail tip with any pattern but plain, which has returned before. The sine
    // makes the border jagged.
    if (species === "fox" && onTail.y > 0.4 * tailLength && at.z < -half)
      lay(smoothstep(0.66, 0.76, onTail.y / tailLength + 0.03 * Math.sin(onTail.x * 90)));
    shares[i] = share;
  }
  return shares;
}
