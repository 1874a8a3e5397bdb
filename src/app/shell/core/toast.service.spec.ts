import { TestBed } from '@angular/core/testing';
import { ToastController } from '@ionic/angular/toast-controller';
import { AlertsService } from './alerts.service';
import { ToastService } from './toast.service';

it.each([
  { letters: 70, asked: 2000, shown: 2000, alert: 3000 },
  { letters: 71, asked: 2000, shown: 4000, alert: 4000 },
  { letters: 101, asked: 5000, shown: 8000, alert: 8000 },
  { letters: 101, asked: 9000, shown: 9000, alert: 8000 },
  { letters: 101, asked: 0, shown: 0, alert: 8000 }, // until it is closed
])('$letters letters can be read before they go', async ({ letters, asked, shown, alert }) => {
  const create = vi.fn(async (_: { duration: number }) => ({
    present: vi.fn(),
    onDidDismiss: vi.fn(async () => undefined),
  }));
  TestBed.configureTestingModule({ providers: [{ provide: ToastController, useValue: { create } }] });
  const text = 'a'.repeat(letters);
  await TestBed.inject(ToastService).customToast('errorToast', text, 'top', asked);
  await TestBed.inject(AlertsService).showToast(text);
  expect(create.mock.calls.map(([{ duration }]) => duration)).toEqual([shown, alert]);
});
