#pragma once

/// The list that an order stands in: none, the offers, the orders or the extended orders.
enum TTipListaComanda { tlNu, tlOferte, tlComenzi, tlComenziEx };
