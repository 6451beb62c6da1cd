namespace Pavuro.Engine;

/// <summary>Children from top to bottom.</summary>
public class Column(string name) : LineBox(name, new VerticalLayout());
