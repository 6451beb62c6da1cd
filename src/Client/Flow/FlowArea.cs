using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>The screens of each mode, and the ways between them.</summary>
public sealed class FlowArea : GameArea
{
    public override void Reset() => AwayMonitor.Destroy();
}
