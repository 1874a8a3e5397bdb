// Defines the maps library's object names. The demo's places are asked from the server, as the real ones are.
(() => {
  const asked = new URL(document.currentScript.src);

  async function ask(path, answer) {
    const places = await fetch(new URL(path, asked)).then(
      (response) => (response.ok ? response.json() : undefined),
      () => undefined,
    );
    const list = [places ?? []].flat();
    const status = !places ? 'UNKNOWN_ERROR' : list.length > 0 ? 'OK' : 'ZERO_RESULTS';
    for (const { geometry } of list) if (geometry) geometry.location = point(geometry.location);
    answer(status === 'OK' ? places : null, status);
  }

  const point = ({ lat, lng }) => ({ lat: () => lat, lng: () => lng });

  window.google = {
    maps: {
      Geocoder: class {
        geocode({ location, address }, answer) {
          if (address) ask(`geocode/address?text=${encodeURIComponent(address)}`, answer);
          else ask(`geocode?lat=${location.lat}&lng=${location.lng}`, answer);
        }
      },
      places: {
        AutocompleteService: class {
          getPlacePredictions({ input }, answer) {
            ask(`predictions?input=${encodeURIComponent(input)}`, answer);
          }
        },
        PlacesService: class {
          getDetails({ placeId }, answer) {
            ask(`places/${encodeURIComponent(placeId)}`, answer);
          }
        },
      },
    },
  };
  window[asked.searchParams.get('callback')]?.();
})();
