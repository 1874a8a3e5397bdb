import { Injectable, injectAsync, onIdle } from '@angular/core';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { type Counted, stepOf, typedQuantity, type TypingPlace, verifyMultiple } from './quantity-rules';

interface QuantityQuestion {
  /** A pack has none. */
  product?: Pick<Counted, 'sale_in_multiple' | 'multiple'>;
  quantity: number;
  /** A hint for the field only: whoever asks caps a greater answer himself. */
  stock?: number | null;
  place: TypingPlace;
  /** Hears of each correction to a multiple, while the question stays open. */
  corrected?: (quantity: number) => void;
}

/** In milliseconds after the last key. */
const pause = 1100;

@Injectable({ providedIn: 'root' })
export class QuantityPromptService {
  private readonly asking = oneAtATime();
  private readonly alertController = injectAsync(
    () => import('@ionic/angular/alert-controller').then((m) => m.AlertController),
    { prefetch: onIdle },
  );

  /** A whole number, 0 for "remove it"; undefined when nothing is to change. */
  presentQuantityPrompt(question: QuantityQuestion): Promise<number | undefined> {
    return this.asking.run(() => this.ask(question));
  }

  private async ask(question: QuantityQuestion): Promise<number | undefined> {
    const { product = { sale_in_multiple: false, multiple: 1 }, quantity, stock, place } = question;
    const step = stepOf(product);
    let answer: number | undefined;
    const alertController = await this.alertController();
    const alert = await alertController.create({
      header: place === 'cart' ? 'Digite uma quantidades' : 'Digite uma quantidade',
      message: product.sale_in_multiple ? `Somente múltiplos de ${step}` : undefined,
      inputs: [
        {
          name: 'quantity',
          type: 'tel',
          value: String(quantity),
          min: 1,
          max: stock ?? undefined,
          attributes: { 'aria-label': 'Quantidade', autocomplete: 'off' },
        },
      ],
      buttons: [
        { text: 'Cancelar', role: 'cancel' },
        {
          text: 'Confirmar',
          handler: () => {
            const typed = typedQuantity(product, alert.querySelector('input')?.value ?? '', place);
            if (typeof typed === 'number') answer = typed;
            return typed !== 'again';
          },
        },
      ],
    });

    let correction: ReturnType<typeof setTimeout> | undefined;
    const correct = (field: HTMLInputElement) => {
      const multiple = verifyMultiple(field.value, step);
      field.value = String(multiple || '');
      if (multiple) question.corrected?.(multiple);
    };
    alert.addEventListener('input', ({ target }) => {
      clearTimeout(correction);
      if (product.sale_in_multiple) correction = setTimeout(() => correct(target as HTMLInputElement), pause);
    });

    const closing = alert.onWillDismiss();
    await alert.present();
    alert.querySelector('input')?.focus();
    alert.querySelector('input')?.select();
    await closing;
    clearTimeout(correction);
    return answer;
  }
}
