/*
 * Runs Gate and Character on the audio thread as two processors. Parameters arrive from the node
 * as arrays, are reduced to one number for each block and handed to the effect, which writes
 * straight into the output. Any message on the port makes the next call of process return false,
 * which lets the browser drop the processor.
 */
import { Character, type CharacterValue, characterValues } from "./character.ts";
import { Gate } from "./gate.ts";

/** What the library for pages lacks: the scope of the audio thread */
declare const sampleRate: number;
declare function registerProcessor(name: string, processor: new () => AudioWorkletProcessor): void;
declare class AudioWorkletProcessor {
  readonly port: MessagePort;
}

type Channels = readonly Float32Array[];
type Parameters = Readonly<Record<string, Float32Array>>;

/**
 * With k-rate a value holds for a whole block, so reading entry 0 is enough.
 */
const parameter = (name: string, defaultValue: number) => ({
  name,
  defaultValue,
  automationRate: "k-rate" as const,
});

/** A processor lives until its node is done with and says so: else it would stay for as long as its context. */
class LastingProcessor extends AudioWorkletProcessor {
  protected lives = true;

  constructor() {
    super();
    this.port.onmessage = () => {
      this.lives = false;
    };
  }
}

class KivoGate extends LastingProcessor {
  /**
   * Bypass starts at 1: the gate lets sound through until its settings arrive.
   */
  static readonly parameterDescriptors = [
    parameter("threshold", -50),
    parameter("release", 120),
    parameter("bypass", 1),
  ];
  private readonly gate = new Gate(sampleRate);

  process(inputs: readonly Channels[], outputs: readonly Channels[], values: Parameters): boolean {
    const { threshold, release, bypass } = values;
    // With nothing connected an input has no channels, and the output stays silent.
    if (inputs[0].length) this.gate.process(inputs[0], outputs[0], threshold[0], release[0], bypass[0] > 0.5);
    return this.lives;
  }
}

const names = Object.keys(characterValues) as CharacterValue[];

class KivoFx extends LastingProcessor {
  static readonly parameterDescriptors = names.map((name) => parameter(name, characterValues[name]));
  private readonly character = new Character(sampleRate);
  /**
   * A copy for each processor, refilled in every block: the shared defaults stay as they are, and
   * no new object is made while sound runs.
   */
  private readonly values = { ...characterValues };

  process(inputs: readonly Channels[], outputs: readonly Channels[], values: Parameters): boolean {
    for (let index = 0; index < names.length; index++) this.values[names[index]] = values[names[index]][0];
    if (inputs[0].length) this.character.process(inputs[0], outputs[0], this.values);
    return this.lives;
  }
}

// stages.ts creates its nodes by these names, so both places must change together.
registerProcessor("kivo-gate", KivoGate);
registerProcessor("kivo-fx", KivoFx);
