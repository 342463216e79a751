// Only so does the built studio get a script that browsers understand: `new URL` would hand out TypeScript.
import address from "./kivo-worklet.ts?worker&url";

const loading = new WeakMap<BaseAudioContext, Promise<boolean>>();

/** False: this context has no gate and no character effects. */
export function loadAudioWorklets(ctx: BaseAudioContext): Promise<boolean> {
  const known = loading.get(ctx);
  if (known !== undefined) return known;
  const adding = ctx.audioWorklet.addModule(address).then(
    () => true,
    () => false,
  );
  loading.set(ctx, adding);
  return adding;
}
