// Defines the maps library's object names. The demo's places are asked from the server, as the real ones are.
(() => {
  // `currentScript` is set only while the script first runs, so it is read now and kept. Later
  // requests resolve their paths against this address.
  const asked = new URL(document.currentScript.src);

  async function ask(path) {
    const response = await fetch(new URL(path, asked));
    if (!response.ok) throw new Error(`The maps service answers ${response.status}`);
    return response.json();
  }

  async function geocode(path, answer) {
    // A failed request becomes undefined, which is told apart from an empty list: the first gives
    // UNKNOWN_ERROR, the second ZERO_RESULTS. Both hand null to the callback.
    const places = await ask(path).catch(() => undefined);
    const status = !places ? 'UNKNOWN_ERROR' : places.length > 0 ? 'OK' : 'ZERO_RESULTS';
    for (const { geometry } of places ?? []) geometry.location = point(geometry.location);
    answer(status === 'OK' ? places : null, status);
  }

  // The library's positions have methods, `lat()` and `lng()`, where the server sends plain
  // numbers.
  const point = ({ lat, lng }) => ({ lat: () => lat, lng: () => lng });

  window.google = {
    maps: {
      Geocoder: class {
        geocode({ location, address }, answer) {
          if (address) geocode(`geocode/address?text=${encodeURIComponent(address)}`, answer);
          else geocode(`geocode?lat=${location.lat}&lng=${location.lng}`, answer);
        }
      },
      places: {
        AutocompleteSuggestion: class {
          static fetchAutocompleteSuggestions({ input }) {
            return ask(`predictions?input=${encodeURIComponent(input)}`);
          }
        },
        Place: class {
          constructor({ id }) {
            this.id = id;
          }

          async fetchFields({ fields }) {
            const details = await ask(`places/${encodeURIComponent(this.id)}`);
            if (details.location) details.location = point(details.location);
            for (const field of fields) this[field] = details[field];
            return { place: this };
          }
        },
      },
    },
  };
  // Comes last, since the page's callback may use `window.google` at once.
  window[asked.searchParams.get('callback')]?.();
})();
