using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>Which part of their earnings makers don't get, from 0 to 1.</summary>
public sealed class PavuroVatValues
{
    [JsonPropertyName("regularUserVat")]
    public float RegularUserVat { get; set; }

    [JsonPropertyName("subscribedUserVat")]
    public float SubscribedUserVat { get; set; }

    public override string ToString() => $"regularUserVat {RegularUserVat}. subscribedUserVat {SubscribedUserVat}.";
}
