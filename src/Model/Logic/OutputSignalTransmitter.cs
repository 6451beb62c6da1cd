namespace Pavuro.Model;

/// <summary>
/// Sends an object's signals through its outgoing links. Must be called each time the object acts, because there may be new links.
/// </summary>
public sealed class OutputSignalTransmitter(QBWorldObject worldObject)
{
    /// <summary>Sets the signal of all links.</summary>
    public void Send(bool isHot)
    {
        foreach (var link in worldObject.Outputs)
            Send(link, isHot);
    }

    /// <summary>Outputs a signal through a single link, counted from 0, or through none for -1.</summary>
    public void Send(int hotIndex)
    {
        var links = worldObject.Outputs;
        for (int i = 0; i < links.Length; i++)
            Send(links[i], i == hotIndex);
    }

    static void Send(Link link, bool isHot)
    {
        if (link.IsSet == isHot)
            return;
        link.IsSet = isHot;
        link.Target?.UpdateSignal(isHot);
    }
}
