/** The promotion's regulation, by paragraph. The pictures of it are drawn from this text too. */
export const regulationText = [
  'A promoção Aniversário Borcelo é realizada pelo Grupo Borcelo em todo o território nacional, onde o grupo tem lojas, no período divulgado no site e no aplicativo.',
  'Valem as compras com cupom fiscal feitas entre a 0h do primeiro dia e as 23h59 do último dia da promoção (horário oficial de Brasília), no horário de cada loja, por pessoas físicas com 18 anos ou mais residentes no Brasil, nas lojas físicas ou online participantes que exibem o material da promoção e estão listadas no site ou no aplicativo, a partir do valor mínimo de compra ali divulgado.',
  'Não podem participar as empresas e os funcionários ligados à patrocinadora, nem os funcionários das agências de publicidade da promotora e das demais empresas envolvidas na promoção.',
  'Este sorteio não tem vínculo com as lojas de aplicativos: somente o Vendaro e o Grupo Borcelo respondem por ele. A Apple não o patrocina, não o apoia e não responde por ele. Obrigado por participar!',
];
