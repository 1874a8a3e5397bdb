/** What a new customer agrees to. Only the first must be accepted. */
export const consents = {
  terms_accepted: 'Declaro que li e aceito os Termos de uso e Politica de Privacidade.',
  whatsapp_terms_accepted: 'Ao aceitar, você receberá avisos sobre o status do seu pedido no WhatsApp.',
  marketing_terms_accepted:
    'Declaro que aceito que meu e-mail seja incluído em listas de transmissão para receber promoções, ofertas, etc.',
  contact_terms_accepted: 'Declaro que aceito receber ligações e SMS com promoções e ofertas',
};
