namespace Velmora.Engine.Objects;

/// <summary>Marks a property that only tells of the present moment, so that a copy of the component begins without it.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class TransientAttribute : Attribute;
