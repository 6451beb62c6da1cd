namespace Pavuro.Model;

/// <summary>
/// Takes an object's signals along the links that leave it. Each link has to hear them whenever the object acts: it may be new.
/// </summary>
public sealed class OutputSignalTransmitter(QBWorldObject worldObject)
{
    /// <summary>Gives a signal, or no longer does.</summary>
    public void Send(bool isHot)
    {
        foreach (var link in worldObject.Outputs)
            Send(link, isHot);
    }

    /// <summary>Gives a signal by one link alone, counted from 0; by none for -1.</summary>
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
