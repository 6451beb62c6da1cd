namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <inheritdoc cref="ServerTime.Milliseconds"/>
    public static int ServerTimeInMilliSeconds => ServerTime.Milliseconds;
}
