import { type ComponentType, use } from "react";

/** A part of the interface that the home screen does without */
export interface LaterPart<Props> {
  fetch(): Promise<ComponentType<Props>>;
  /** The next one to ask fetches it anew, after a failure. */
  forget(): void;
}

export function later<Props>(load: () => Promise<ComponentType<Props>>): LaterPart<Props> {
  let loading: Promise<ComponentType<Props>> | null = null;
  return {
    fetch() {
      if (loading) return loading;
      const part = load();
      // With these marks React shows at once what is there. What failed stays so: whoever shows it says it.
      part.then(
        (value) => Object.assign(part, { status: "fulfilled", value }),
        () => undefined,
      );
      loading = part;
      return part;
    },
    forget() {
      loading = null;
    },
  };
}

interface LaterProps<Props> {
  readonly part: LaterPart<Props>;
  readonly props: Props;
}

/** Fetches the part when nobody has done so before; what is there shows at once. */
export function Later<Props extends object>({ part, props }: LaterProps<Props>) {
  const View = use(part.fetch());
  return <View {...props} />;
}
