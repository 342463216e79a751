/**
 * Multiplies colours by their alpha: before pixels are mixed, each colour must count as much as is seen of it. They come
 * as red, green, blue and alpha, a byte each.
 */
export function weigh(pixels: usize, bytes: usize): void {
  const alphas = i32x4.splat(0xff000000);
  const end = pixels + bytes;
  for (let at = pixels; at < end; at += 4) {
    while (at + 16 <= end && i32x4.all_true(i32x4.eq(v128.and(v128.load(at), alphas), alphas))) at += 16;
    if (at >= end) break;
    const alpha = <u32>load<u8>(at, 3);
    for (let channel: usize = 0; channel < 3; channel++)
      store<u8>(at + channel, (<u32>load<u8>(at + channel) * alpha + 127) / 255);
  }
}
