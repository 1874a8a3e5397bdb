export interface FaqEntry {
  question: string;
  /** Plain text, one paragraph. */
  answer: string;
}

export interface FaqTheme {
  id: string;
  title: string;
  icon: 'apps-outline' | 'card-outline' | 'list-outline' | 'wallet-outline';
  entries: FaqEntry[];
}

export const listArticles: FaqEntry[] = [
  {
    question: 'Esqueci minha senha. O que eu faço?',
    answer:
      'Na tela de acesso, toque na opção de recuperar a senha e informe os dados da sua conta. Você receberá as instruções para criar uma nova senha.',
  },
  {
    question: 'Como altero meu telefone de contato?',
    answer:
      'Abra o Perfil, toque em "Dados pessoais", digite o novo número e salve. Enviaremos um código por SMS para confirmar que o telefone é seu.',
  },
  {
    question: 'Como faço meu cadastro?',
    answer:
      'Na tela de acesso, escolha criar uma conta e informe seu CPF ou, se você compra para uma empresa, o CNPJ. Preencha seus dados, crie uma senha e aceite os termos. O cadastro é gratuito.',
  },
  {
    question: 'Quais são os prazos de entrega?',
    answer:
      'Pedidos de supermercado são entregues no dia e na faixa de horário escolhidos ao finalizar a compra. Nos eletrônicos, o prazo depende do produto e do endereço e aparece na página do produto. No atacado, depende da rota do centro de distribuição. Em todos os casos, você vê o prazo antes de pagar.',
  },
];

const listPasswordRegistration: FaqEntry[] = [
  {
    question: 'Como deve ser a minha senha do aplicativo?',
    answer:
      'A senha deve ter pelo menos 8 caracteres. Evite seu nome, sua data de nascimento e senhas que você já usa em outros serviços. O Vendaro nunca pede sua senha por telefone ou mensagem.',
  },
  {
    question: 'Como altero a minha senha?',
    answer: 'Abra o Perfil e toque em "Alterar senha". Informe a senha atual, digite a nova e confirme.',
  },
  {
    question: 'O aplicativo diz que minha senha está errada. E agora?',
    answer:
      'Confira o CPF, o CNPJ ou o e-mail digitado e lembre-se de que a senha diferencia letras maiúsculas de minúsculas. Se o erro continuar, recupere a senha na tela de acesso.',
  },
  {
    question: 'Esqueci a senha e não recebi o e-mail de recuperação. O que fazer?',
    answer:
      'Aguarde alguns minutos e procure nas pastas de spam e de promoções. Se a mensagem não chegar ou se você não tiver mais acesso ao e-mail cadastrado, fale com o nosso atendimento.',
  },
  {
    question: 'Quem pode se cadastrar?',
    answer:
      'Pessoas maiores de 18 anos, com CPF, e empresas, com CNPJ. Você também precisa de um e-mail e de um celular que receba SMS.',
  },
  {
    question: 'Meu CPF já está cadastrado. O que isso significa?',
    answer:
      'Já existe uma conta com esse CPF, criada no aplicativo ou no site do Grupo Borcelo. Entre com ela ou recupere a senha. Se você não reconhece o cadastro, fale com o nosso atendimento.',
  },
  {
    question: 'Troquei de número. Como atualizo meu telefone?',
    answer:
      'Entre na sua conta, abra "Dados pessoais" no Perfil e salve o novo número. Cada telefone só pode pertencer a uma conta.',
  },
  {
    question: 'Como valido meu telefone?',
    answer:
      'Enviamos um código por SMS ao número cadastrado. Digite-o no aplicativo para concluir a validação. Se ele não chegar, confira o número e o DDD e peça um novo código.',
  },
  {
    question: 'Como entro na minha conta?',
    answer:
      'Toque em Perfil e informe seu CPF, CNPJ ou e-mail e a sua senha. A mesma conta vale para todas as lojas do Grupo Borcelo no aplicativo.',
  },
];

const listRequests: FaqEntry[] = [
  {
    question: 'Como funciona a entrega?',
    answer:
      'Escolha um endereço atendido pela loja e um dos horários disponíveis. A taxa de entrega aparece antes do pagamento. No horário marcado, alguém precisa estar no local para receber as compras e mostrar o código da entrega. Para vê-lo, abra o pedido quando ele sair para entrega e toque em "Confirmar entrega".',
  },
  {
    question: 'Existe um valor mínimo para o pedido?',
    answer:
      'Cada loja define o seu valor mínimo. Enquanto a sua compra não o alcança, o carrinho mostra esse valor.',
  },
  {
    question: 'O que acontece se não houver ninguém para receber a entrega?',
    answer:
      'Tentaremos falar com você pelo telefone cadastrado. Depois de três tentativas sem sucesso, o pedido volta para a loja e pode ser cancelado.',
  },
  {
    question: 'Quais são os horários de retirada?',
    answer:
      'Os horários variam conforme a loja e aparecem ao finalizar a compra. Vá à loja na faixa escolhida, depois que o pedido estiver pronto para coleta.',
  },
  {
    question: 'Como retiro meu pedido na loja?',
    answer:
      'Quando o pedido estiver pronto, procure o ponto de retirada do Vendaro, abra o pedido, toque em "Fazer retirada" e mostre o código. Confira os produtos antes de sair.',
  },
  {
    question: 'Posso retirar eletrônicos na loja?',
    answer:
      'Sim, quando a página do produto oferecer a retirada. Escolha a loja, aguarde o aviso de que o pedido está pronto e leve o código da retirada e um documento com foto.',
  },
  {
    question: 'Como acompanho meu pedido?',
    answer:
      'Abra a aba Pedidos e toque no pedido para ver cada etapa, do pagamento à entrega. Com as notificações ativadas, avisamos você sobre as mudanças.',
  },
  {
    question: 'Como compro de novo os itens de um pedido?',
    answer:
      'Abra o pedido na aba Pedidos e escolha a opção de comprar novamente. Os produtos disponíveis vão para o carrinho com os preços do dia.',
  },
  {
    question: 'Como cancelo um pedido?',
    answer:
      'Fale com o nosso atendimento e informe o número do pedido. Antes do início da separação, o cancelamento não tem custo. O valor pago é devolvido pela mesma forma de pagamento.',
  },
  {
    question: 'Por que a loja cancelou meu pedido?',
    answer:
      'Um pedido pode ser cancelado quando o pagamento não é aprovado, quando há dados inconsistentes, quando os produtos estão em falta ou quando não conseguimos concluir a entrega. Se houve cobrança, o valor é devolvido.',
  },
  {
    question: 'Recebi um produto danificado ou vencido. Como faço a troca?',
    answer:
      'Guarde o produto, a embalagem e a nota fiscal e fale com o nosso atendimento o quanto antes, de preferência com fotos. Combinaremos com você a troca ou a devolução do valor.',
  },
  {
    question: 'E se faltar um produto na hora da separação?',
    answer:
      'Nas lojas que fazem substituições, você escolhe antes de pagar o que devemos fazer se algo faltar. Os produtos substituídos ou indisponíveis ficam indicados nos detalhes do pedido.',
  },
  {
    question: 'Quais documentos preciso levar para a retirada?',
    answer:
      'Leve um documento oficial com foto e o código da retirada. Produtos de venda restrita, como bebidas alcoólicas, só são entregues a maiores de 18 anos.',
  },
  {
    question: 'Outra pessoa pode retirar o pedido por mim?',
    answer:
      'Sim, desde que seja maior de 18 anos e apresente o código da retirada e o próprio documento com foto. Para eletrônicos, a loja pode pedir também uma autorização assinada por você. Só compartilhe o código com alguém de confiança.',
  },
];

const listPayments: FaqEntry[] = [
  {
    question: 'O que é a taxa de serviço?',
    answer:
      'É o valor que cobre a separação, a conferência e a embalagem das suas compras pela equipe da loja. Ela é diferente da taxa de entrega e também pode ser cobrada na retirada.',
  },
  {
    question: 'Qual é o valor da taxa de serviço?',
    answer:
      'O valor depende da loja e da compra, e algumas lojas não a cobram. Ele sempre aparece no resumo do pedido, antes de você confirmar.',
  },
  {
    question: 'Quais são as formas de pagamento?',
    answer:
      'Conforme a loja, você pode pagar com cartão de crédito, Pix, vale-alimentação ou saldo de cashback. Empresas com crédito aprovado também podem pagar por boleto. As opções disponíveis aparecem na etapa de pagamento.',
  },
  {
    question: 'O que acontece depois que eu faço o pedido?',
    answer:
      'Assim que o pagamento é confirmado, a loja separa os produtos e prepara a entrega ou a retirada. Se você escolheu Pix, pague o código dentro do prazo indicado para que o pedido não expire.',
  },
  {
    question: 'Meu pagamento não foi aprovado. O que fazer?',
    answer:
      'Confira os dados, a validade e o limite do cartão ou escolha outra forma de pagamento. Se a conexão caiu durante a compra, veja na aba Pedidos se o pedido foi criado antes de tentar de novo.',
  },
  {
    question: 'Em quanto tempo recebo um estorno?',
    answer:
      'No Pix, o valor volta para a conta de origem em até 5 dias úteis. No cartão de crédito, o estorno pode levar até duas faturas, conforme o banco emissor. O cashback usado volta para a carteira.',
  },
  {
    question: 'Vou pagar por um produto que estava em falta na loja?',
    answer:
      'Não. O valor de um produto que não foi entregue nem substituído é descontado do pedido ou devolvido a você.',
  },
  {
    question: 'Como são cobrados os produtos vendidos por peso?',
    answer:
      'No carrinho, o valor de frutas, carnes e outros produtos a granel é calculado pelo peso que você pediu. Na separação eles são pesados, e o valor final acompanha o peso real, que pode variar um pouco.',
  },
];

const listWallet: FaqEntry[] = [
  {
    question: 'Como ganho cashback?',
    answer:
      'Compre produtos participantes usando a sua conta. Uma parte do valor pago volta como saldo na sua carteira digital.',
  },
  {
    question: 'Quais produtos dão cashback?',
    answer:
      'Os que estão no departamento "Dinheiro de volta" da loja. A página de cada produto mostra quanto você recebe. Os produtos e os valores mudam conforme a loja e a campanha.',
  },
  {
    question: 'Compras na loja física também dão cashback?',
    answer:
      'Sim, nas lojas participantes do Grupo Borcelo. Informe no caixa, antes de pagar, o CPF cadastrado no Vendaro.',
  },
  {
    question: 'Como pago com o meu saldo?',
    answer:
      'Na etapa de pagamento de uma loja que aceita cashback, escolha usar o saldo da carteira. Se ele não cobrir toda a compra, pague o restante com outra forma de pagamento.',
  },
  {
    question: 'O saldo paga as taxas do pedido?',
    answer:
      'Não. O saldo vale para os produtos. As taxas de serviço e de entrega são pagas com outra forma de pagamento.',
  },
  {
    question: 'O que é a carteira digital?',
    answer:
      'É onde fica guardado o cashback da sua conta, até você usá-lo em uma compra. Ela é gratuita e não é uma conta bancária.',
  },
  {
    question: 'Quando o cashback entra na carteira?',
    answer:
      'Depois que a compra é concluída, com o pagamento confirmado e os produtos entregues ou retirados, no prazo informado nas regras da campanha.',
  },
  {
    question: 'O cashback expira?',
    answer:
      'Sim. Cada crédito vale pelo prazo definido na campanha, e o saldo expirado não pode ser recuperado. Para saber a data, fale com o nosso atendimento.',
  },
  {
    question: 'Posso converter o saldo em dinheiro?',
    answer:
      'Não. O saldo não pode ser sacado nem depositado em conta: ele serve para pagar compras nas lojas participantes.',
  },
  {
    question: 'Posso transferir o saldo para outra pessoa?',
    answer: 'Não. O saldo é pessoal e fica vinculado ao CPF da conta.',
  },
  {
    question: 'Devolvi um produto que deu cashback. O que acontece?',
    answer:
      'O cashback daquele produto é cancelado ou descontado do saldo. O que você ganhou com os outros produtos do pedido continua valendo.',
  },
  {
    question: 'Como acesso a minha carteira?',
    answer:
      'Entre na sua conta e faça uma compra em uma loja que aceita cashback. Quando há saldo, ele aparece na etapa de pagamento, em "Saldo da carteira digital".',
  },
];

export const optionsMarket: FaqTheme[] = [
  {
    id: '1',
    title: 'Dúvidas sobre senha e cadastro',
    icon: 'apps-outline',
    entries: listPasswordRegistration,
  },
  { id: '2', title: 'Dúvidas sobre Pedidos', icon: 'list-outline', entries: listRequests },
  { id: '3', title: 'Dúvidas sobre Pagamentos', icon: 'card-outline', entries: listPayments },
  { id: '4', title: 'Dúvidas sobre carteira digital', icon: 'wallet-outline', entries: listWallet },
];
