namespace Pavuro.Content;

sealed class HintsContent : AreaContent;
