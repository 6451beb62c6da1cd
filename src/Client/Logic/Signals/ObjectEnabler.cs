namespace Pavuro.Client.Logic;

/// <summary>Shows the outlines of the models that an enabler switches.</summary>
public sealed class ObjectEnabler : Component;
