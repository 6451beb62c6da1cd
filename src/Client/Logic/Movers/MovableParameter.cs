namespace Pavuro.Client.Logic;

/// <summary>What a mover's data is called.</summary>
public static class MovableParameter
{
    /// <summary>Metres to the far end.</summary>
    public const string Distance = "Distance";

    /// <summary>"x y z" in metres a second.</summary>
    public const string Velocity = "Velocity";

    /// <summary>"x y z": the axis about which it turns.</summary>
    public const string AngularDirection = "AngularDirection";

    /// <summary>Radians a second, for an axis one unit long.</summary>
    public const string AngularSpeed = "AngularSpeed";

    /// <summary>The id of the mover that carries it; -1 for none.</summary>
    public const string ParentID = "ParentID";
}
