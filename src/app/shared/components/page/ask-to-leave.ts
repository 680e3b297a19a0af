import type { AlertsService } from '@app/core/alerts/alerts.service';

/** Whether the customer wants to leave a page all the same, when he has read what he would lose. */
export async function askToLeave(alerts: AlertsService, message: string): Promise<boolean> {
  const { role } = await alerts.ask({
    header: 'Внимание!',
    message,
    buttons: [
      { text: 'Остаться', role: 'cancel' },
      { text: 'Выйти', role: 'leave' },
    ],
  });
  return role === 'leave';
}
