import type { GestureCalls } from "../../kit/index.ts";

/**
 * Binds controls to fields of a record: `<Slider label="Size" min={0} max={99} {...field("size")} />` shows the field
 * and changes it. `gesture` makes a drag one step of the owner.
 */
export const fieldsOf =
  <Fields extends object>(
    record: Fields,
    set: (patch: Partial<Fields>) => void,
    gesture: GestureCalls = {},
  ) =>
  <Key extends keyof Fields>(key: Key) => ({
    value: record[key],
    onChange: (value: Fields[Key]) => set({ [key]: value } as unknown as Partial<Fields>),
    ...gesture,
  });
