import { PositionFailure } from '../device/position.service';

const adjust = 'ajuste sua localização manualmente';
const texts: Partial<Record<PositionFailure, string>> = {
  [PositionFailure.refused]: `Localização não autorizada, ${adjust}`,
  [PositionFailure.unavailable]: `Localização indisponível no dispositivo, ${adjust}`,
};

/** Why the phone gave no position; undefined when it only took too long. */
export function positionFailureText(reason: unknown): string | undefined {
  return texts[(reason as { code: PositionFailure }).code];
}
