namespace Pavuro.Model;

/// <param name="Wo">The cube model to test.</param>
public readonly record struct CommonOverlapArg(QBWorldObject Wo);
