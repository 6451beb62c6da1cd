namespace Pavuro.Client.World;

/// <summary>Applies what the server says about world objects. So far nothing lives in it that a new round or the end could change.</summary>
public sealed class QBWorldObjectClientManagerNetwork : QBWorldObjectClientManager
{
    /// <summary>A new round begins: everything stands as it was built.</summary>
    public void ResetWorld()
    {
    }

    /// <summary>Every object goes.</summary>
    public void Cleanup() => RootGroup = null;
}
