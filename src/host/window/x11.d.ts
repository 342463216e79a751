/**
 * Types for the part of the `x11` package that the window watcher calls, so that the compiler
 * checks those calls. `createClient` hands a `Display` to its callback; the display's client sends
 * the requests, and its first screen gives the root window. Questions answer through a callback
 * with the error first, while changes to windows return nothing.
 */
declare module "x11" {
  interface WindowEvent {
    readonly name: string;
    readonly wid: number;
    readonly atom: number;
  }
  interface Property {
    readonly data: Buffer;
  }
  interface Client {
    InternAtom(onlyExisting: boolean, name: string, done: (error: unknown, atom: number) => void): void;
    /**
     * `start` and `length` count units of four bytes: a length of 5 reads at most 20 bytes, as
     * many as the watcher's frame hints have.
     */
    GetProperty(
      remove: number,
      window: number,
      name: number,
      type: number,
      start: number,
      length: number,
      done: (error: unknown, value: Property) => void,
    ): void;
    ChangeProperty(
      mode: number,
      window: number,
      name: number,
      type: number,
      bits: number,
      value: Buffer,
    ): void;
    ChangeWindowAttributes(window: number, values: { eventMask: number }): void;
    /**
     * Gives only a number; the window exists once `CreateWindow` has been called with it.
     */
    AllocID(): number;
    CreateWindow(
      window: number,
      parent: number,
      x: number,
      y: number,
      width: number,
      height: number,
      border: number,
      depth: number,
      kind: number,
      visual: number,
      values: { overrideRedirect: boolean; backgroundPixel: number },
    ): void;
    MapWindow(window: number): void;
    RaiseWindow(window: number): void;
    DestroyWindow(window: number): void;
    on(event: "event", listener: (event: WindowEvent) => void): void;
    on(event: "error", listener: (error: unknown) => void): void;
    terminate(): void;
  }
  interface Display {
    readonly client: Client;
    readonly screen: readonly { readonly root: number }[];
  }
  export const eventMask: { readonly PropertyChange: number; readonly SubstructureNotify: number };
  export function createClient(done: (error: unknown, display: Display) => void): Client;
  const x11: { createClient: typeof createClient; eventMask: typeof eventMask };
  export default x11;
}
