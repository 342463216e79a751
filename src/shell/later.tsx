import { type ComponentType, use } from "react";

/** A part of the interface that the home screen does without */
export interface LaterPart<Props> {
  /** Null until it has been fetched */
  readonly View: ComponentType<Props> | null;
  fetch(): Promise<void>;
}

export function later<Props>(load: () => Promise<ComponentType<Props>>): LaterPart<Props> {
  let View: ComponentType<Props> | null = null;
  let loading: Promise<void> | null = null;
  return {
    get View() {
      return View;
    },
    fetch() {
      loading ??= load().then(
        (loaded) => {
          View = loaded;
        },
        (error) => {
          loading = null;
          throw error;
        },
      );
      return loading;
    },
  };
}

interface LaterProps<Props> {
  readonly part: LaterPart<Props>;
  readonly props: Props;
}

/** Fetches the part when nobody has done so before; what is there shows at once. */
export function Later<Props extends object>({ part, props }: LaterProps<Props>) {
  if (!part.View) use(part.fetch());
  return part.View && <part.View {...props} />;
}
