namespace Pavuro.Client.World;

/// <summary>The connectors through which a world object is linked.</summary>
public enum SelectedConnector
{
    None = 0,

    /// <summary>Receives a signal.</summary>
    Input = 1,

    /// <summary>Gives a signal.</summary>
    Output = 2,

    /// <summary>Points at the objects that it acts on.</summary>
    Object = 3,
}
