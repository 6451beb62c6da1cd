namespace Pavuro.Network;

/// <summary>Stands in for the model's data dictionary until that is there.</summary>
sealed class DataDictionary : OrderedDictionary<string, object>;
