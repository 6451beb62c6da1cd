using System.Diagnostics.CodeAnalysis;
using static Pavuro.Model.LogicObjectManager;

namespace Pavuro.Model.Tests;

public class LinkChecksTest : IWorldObjectManager
{
    const int Battery = 1, First = 2, Second = 3, Lamp = 4, Model = 5, Enabler = 6, Nobody = 9;

    readonly Dictionary<int, QBWorldObject> world = new()
    {
        [Battery] = new() { Id = Battery, WorldObjectType = WorldObjectType.Battery }, [First] = new() { Id = First, WorldObjectType = WorldObjectType.Negate },
        [Second] = new() { Id = Second, WorldObjectType = WorldObjectType.And }, [Lamp] = new() { Id = Lamp, WorldObjectType = WorldObjectType.PointLight },
        [Model] = new() { Id = Model, WorldObjectType = WorldObjectType.CubeModel }, [Enabler] = new() { Id = Enabler, WorldObjectType = WorldObjectType.ModelToggle },
    };

    public LinkChecksTest()
    {
        foreach (var (from, to) in new[] { (Battery, First), (First, Second) })
        {
            var link = new Link(from, from, to, false);
            world[from].AddOutputLink(link);
            world[to].AddInputLink(link);
        }
        world[Enabler].AddObjectLink(new(1, Enabler, Model, true));
    }

    [Theory]
    [InlineData(Battery, Second, ValidateLinkStatus.Ok)]
    [InlineData(Battery, First, ValidateLinkStatus.LinkAlreadyExists)]
    [InlineData(Second, First, ValidateLinkStatus.LoopDetected)]
    [InlineData(Second, Second, ValidateLinkStatus.LoopDetected)]
    [InlineData(First, Battery, ValidateLinkStatus.InputObjectDoesNotHaveConnector)]
    [InlineData(Lamp, First, ValidateLinkStatus.OutputObjectDoesNotHaveConnector)]
    [InlineData(Nobody, First, ValidateLinkStatus.OutputObjectIsNull)]
    [InlineData(First, 0, ValidateLinkStatus.InputObjectIdIsZeroOrLess)]
    public void ASignalGoesFromAnOutputToAnInputAndNeverBack(int output, int input, ValidateLinkStatus expected) =>
        Assert.Equal(expected, ValidateLink(output, input, this, out _));

    [Theory]
    [InlineData(Enabler, Lamp, ValidateObjectLinkStatus.Ok)]
    [InlineData(Enabler, Model, ValidateObjectLinkStatus.ObjectConnectorContainsLinkAlready)]
    [InlineData(First, Model, ValidateObjectLinkStatus.ObjectConnectorHasNoObjectConnector)]
    [InlineData(Enabler, Nobody, ValidateObjectLinkStatus.ObjectWO)]
    public void AnObjectConnectorHoldsEachObjectOnce(int connector, int target, ValidateObjectLinkStatus expected) =>
        Assert.Equal(expected, ValidateObjectLink(new(-1, connector, target, true), this, out _));

    [Fact]
    public void WhatHangsTogetherStartsAfreshTogether()
    {
        Assert.Equal(3, ResetChunk(Second, this));
        Assert.Equal(1, ResetChunk(Lamp, this));
    }

    public QBWorldObject GetWorldObject(int id) => world[id];

    public bool TryGetWorldObject(int id, [MaybeNullWhen(false)] out QBWorldObject worldObject) => world.TryGetValue(id, out worldObject);
}
