const milesPerDegree = 60 * 1.1515;
const perMile: Record<string, number> = { K: 1.609344, N: 0.8684 };

/** The way between two points as the crow flies: "K" in kilometres, "N" in nautical miles, else in miles. */
export function greatCircleDistance(
  lat1: number,
  lng1: number,
  lat2: number,
  lng2: number,
  unit: string,
): number {
  if (lat1 === lat2 && lng1 === lng2) return 0;
  const from = radians(lat1);
  const to = radians(lat2);
  const across = radians(lng1 - lng2);
  const cosine = Math.sin(from) * Math.sin(to) + Math.cos(from) * Math.cos(to) * Math.cos(across);
  const degrees = (Math.acos(Math.min(1, cosine)) * 180) / Math.PI;
  return degrees * milesPerDegree * (perMile[unit] ?? 1);
}

function radians(degrees: number): number {
  return (degrees * Math.PI) / 180;
}
