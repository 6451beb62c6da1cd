using Pavuro.Foundation;

namespace Pavuro.Stage;

/// <summary>Clients that are asked at about the same time tell of the same moment: the next full one of the server's clock.</summary>
/// <param name="milliseconds">From one to the next.</param>
sealed class Meeting(int milliseconds)
{
    int? next;

    /// <summary>Null until it has come.</summary>
    internal int? Await()
    {
        next ??= (ServerTime.Milliseconds / milliseconds + 1) * milliseconds;
        if (ServerTime.Milliseconds < next)
            return null;
        var come = next;
        next = null;
        return come;
    }
}
