namespace Pavuro.Foundation;

/// <summary>How far a client has come on its way into the world.</summary>
public enum QBJoinState
{
    None = 0,
    Joining = 1,
    LoadGUI = 2,
    Playing = 3,
}
