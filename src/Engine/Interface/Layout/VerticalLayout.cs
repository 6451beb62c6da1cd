namespace Pavuro.Engine;

/// <summary>Children from top to bottom.</summary>
public sealed class VerticalLayout() : LineLayout(1);
