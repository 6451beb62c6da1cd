using Pavuro.Foundation;

namespace Pavuro.Stage;

/// <summary>Clients that are queried at about the same time report the same moment: the next full interval of the server's clock.</summary>
/// <param name="milliseconds">Length of the interval.</param>
sealed class Meeting(int milliseconds)
{
    int? next;

    /// <summary>Null until that moment.</summary>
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
