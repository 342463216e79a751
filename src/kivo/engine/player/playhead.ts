/** Where the film stands: whole frames at rest, between two frames while it plays */
export class Playhead {
  frame = 0;
  playing = false;
  private readonly listeners = new Set<() => void>();

  get = (): number => this.frame;
  isPlaying = (): boolean => this.playing;

  set(frame: number, playing = this.playing): void {
    if (frame === this.frame && playing === this.playing) return;
    this.frame = frame;
    this.playing = playing;
    for (const listener of [...this.listeners]) listener();
  }

  subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };
}
