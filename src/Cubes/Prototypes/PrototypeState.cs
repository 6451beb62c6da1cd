namespace Pavuro.Cubes;

/// <summary>Whether the server knows a prototype yet.</summary>
public enum PrototypeState
{
    Registered,
    Pending,
}
