export const positions = ['Proprietário', 'Comprador', 'Gerente', 'Outro'].map(entry);

export const linesOfBusiness = ['Padaria', 'Mercado', 'Restaurante', 'Bar', 'Pet shop'].map(entry);

/** What the public register of companies says, by CNPJ. */
export const companies: Record<string, object> = {
  '90100207000120': {
    fantasia: 'Café da Ladeira',
    nome: 'Café da Ladeira Ltda',
    complemento: 'Loja 2',
    cep: '65.000-101',
    telefone: '(98) 3200-0207 / (98) 3200-0208',
    logradouro: 'Rua das Mangueiras',
    numero: '77',
    bairro: 'Centro',
    municipio: 'São Luís',
    uf: 'MA',
    atividade_principal: [{ text: 'Lanchonetes, casas de chá, de sucos e similares' }],
  },
};

/** The employees who get the group's Christmas gift, by CPF. */
export const employees: Record<string, object> = {
  '10020030592': { name: 'Renata Queiroz', received: false },
};

function entry(name: string, index: number) {
  return { id: index + 1, name };
}
