/*
 * Provides the world that the logic tests run in. Add creates an object with its default data and
 * registers it with the manager, Link and Unlink change both ends and then notify the manager, and
 * Watch advances the frames. The manager's failures are collected as messages, so tests can check
 * them instead of being stopped by them.
 */
using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Model.Tests;

/// <summary>Logic objects with links, and the manager that runs them.</summary>
sealed class LogicWorld : IWorldObjectManager
{
    readonly Dictionary<int, QBWorldObject> objects = [];
    int lastLink;

    public LogicWorld() => Logic = new(0, (failure, _) => Failures.Add(failure.Message));

    public LogicObjectManager Logic { get; }

    public List<string> Failures { get; } = [];

    public QBWorldObject Add(WorldObjectType type, params (string Name, object Value)[] settings)
    {
        // Counting gives ids from 1 upwards, which stay unique because objects aren't removed from
        // the dictionary.
        var added = new QBWorldObject { Id = objects.Count + 1, WorldObjectType = type };
        added.Data = added.Kind.NewData();
        foreach (var (name, value) in settings)
            added.Data[name] = value;
        // Computed after the settings are applied, since initial values such as a counter's
        // currentValue come from them.
        added.RunTimeData = added.Kind.GetRuntimeVariables(added);
        objects.Add(added.Id, added);
        Logic.Add(added);
        return added;
    }

    public Link Link(QBWorldObject from, QBWorldObject to)
    {
        var link = new Link(++lastLink, from.Id, to.Id, false);
        from.AddOutputLink(link);
        to.AddInputLink(link);
        // Comes last, so that both objects already know the link when the manager reacts to it.
        Logic.OnLinkAdded(link);
        return link;
    }

    public void Unlink(Link link)
    {
        objects[link.OutputWOID].RemoveOutputLink(link);
        objects[link.InputWOID].RemoveInputLink(link);
        Logic.OnLinkRemoved(link);
    }

    /// <summary>Returns the object's input in each of the next frames: 1 for a signal, 0 for none.</summary>
    public string Watch(QBWorldObject seen, int frames, Action<int>? before = null) =>
        string.Concat(Enumerable.Range(0, frames).Select(frame =>
    {
        // Runs before the update, so an input changed here counts in the same frame.
        before?.Invoke(frame);
        Logic.Update();
        return seen.InputState ? '1' : '0';
    }));

    public QBWorldObject GetWorldObject(int id) => objects[id];

    public bool TryGetWorldObject(int id, [MaybeNullWhen(false)] out QBWorldObject worldObject) => objects.TryGetValue(id, out worldObject);
}
