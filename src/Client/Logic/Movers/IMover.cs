namespace Pavuro.Client.Logic;

/// <summary>Something that moves by itself and carries who stands on it.</summary>
public interface IMover
{
    /// <summary>The way of a point that rides on it, in metres, from the last fixed step to this one.</summary>
    Vector3 GetVel(Vector3 point);
}
